using Cloudlift.Engine.Drawing;
using Cloudlift.Engine.Injection;
using Cloudlift.Engine.Scene;
using Cloudlift.Game.Network;
using Cloudlift.Game.Startup;

namespace Cloudlift.Gallery.Pages;

/// Two and a half megabytes of ten are here.
sealed class Loading : IGalleryPage, INetworkProgress
{
    public IEnumerable<SceneObject> Build() => [new("Camera", new Camera()), StartPicture.Build(), LoadingDialog.Build(), new("Server", new Server(this))];

    public LoadInfo GetProgress() => new(5 << 19, 10 << 20, false);

    sealed class Server(INetworkProgress progress) : Component, IInstaller
    {
        public void Install(Container container) => container.Bind(progress);
    }
}

/// The title after "Good night".
sealed class TitleAtNight : IGalleryPage
{
    public float SecondsToPicture => 3;

    public IEnumerable<SceneObject> Build() => [new("Camera", new Camera()), NightTitle.Build()];
}
