using Cloudlift.Engine.Animation;
using Cloudlift.Engine.Scene;

namespace Cloudlift.Engine.Tests;

public class AnimatorTests
{
    readonly List<string> calls = [];
    readonly SceneObject toy = new("Toy");
    readonly Animator animator = new();

    Clip Clip(string name, float length, bool loops = false) => new Clip(name, length) { Loops = loops }
        .At(0, () => calls.Add($"{name} begins")).At(length, () => calls.Add($"{name} ends"));

    [Fact]
    public void Triggers_wait_until_a_transition_uses_them_and_clips_follow_one_another()
    {
        var layer = animator.Layer();
        layer.State("Idle").On("Spawn", "Spawn");
        layer.State("Spawn", Clip("Spawn", 0.2f)).Then("Land");
        layer.State("Land", Clip("Land", 0.1f).Scale(toy, (0, 1), (0.1f, 2, Ease.Linear))).On("Spawn", "Spawn");

        animator.SetTrigger("Spawn");
        animator.SetTrigger("Unknown");
        animator.Advance(0.1f);
        Assert.Equal("Spawn", animator.StateName);
        animator.SetTrigger("Spawn");
        animator.Advance(0.15f);
        Assert.Equal("Land", animator.StateName);
        Assert.Equal(1.5f, toy.Scale.X, 3);
        animator.Advance(0.01f);
        Assert.Equal("Spawn", animator.StateName);
        Assert.Equal(["Spawn begins", "Spawn ends", "Land begins", "Spawn begins"], calls);
    }

    [Fact]
    public void A_looping_clip_calls_its_events_each_time_round_even_within_one_long_step()
    {
        animator.Layer().State("Turn", Clip("Turn", 0.5f, loops: true));
        animator.Advance(0.4f);
        animator.Advance(0.7f);
        Assert.Equal(["Turn begins", "Turn ends", "Turn begins", "Turn ends", "Turn begins"], calls);
    }

    [Fact]
    public void An_event_that_sends_the_machine_elsewhere_ends_the_clip_it_came_from()
    {
        var layer = animator.Layer();
        layer.State("Fly", new Clip("Fly").At(0.1f, () => animator.Play("Rest")).At(0.2f, () => calls.Add("too late")));
        layer.State("Rest");
        animator.Advance(0.5f);
        Assert.Equal("Rest", animator.StateName);
        Assert.Empty(calls);
    }

    [Fact]
    public void Flags_hold_and_zero_time_shows_the_new_state_at_once()
    {
        var layer = animator.Layer();
        layer.State("Hidden", new Clip("Hidden").Scale(toy, (0, 0))).When("IsVisible", true, "Shown");
        layer.State("Shown", new Clip("Shown").Scale(toy, (0, 1))).When("IsVisible", false, "Hidden");
        animator.Evaluate();
        Assert.Equal(0, toy.Scale.X);
        animator.SetFlag("IsVisible", true);
        animator.Evaluate();
        Assert.Equal(1, toy.Scale.X);
        animator.Evaluate();
        Assert.Equal("Shown", animator.StateName);
        animator.SetFlag("IsVisible", false);
        animator.Evaluate();
        Assert.Equal(0, toy.Scale.X);
    }

    [Fact]
    public void A_blended_clip_starts_from_what_it_finds()
    {
        toy.Rotation = 90;
        var layer = animator.Layer();
        layer.State("Still");
        layer.State("Upright", new Clip("Upright").Turn(toy, (0, 0)));
        animator.Advance(0.1f);
        layer.Play("Upright", blend: 1);
        animator.Advance(0.5f);
        Assert.Equal(45, toy.Rotation, 3);
        animator.Advance(0.5f);
        Assert.Equal(0, toy.Rotation, 3);
    }
}
