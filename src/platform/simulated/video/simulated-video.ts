import type { VideoPort } from '../../ports/video-port';

/** The browser's own voice and video. Its code loads with the first call; calls keep their order. */
export function simulatedVideo(serverId: string): VideoPort {
  let loading: Promise<VideoPort> | undefined;
  const load = () => {
    loading ??= import('./browser-video').then(({ BrowserVideo }) => new BrowserVideo(serverId));
    return loading;
  };
  return new Proxy({} as VideoPort, {
    get:
      (_, name: keyof VideoPort) =>
      (...values: unknown[]) => {
        const answer = load().then(port => Reflect.apply(port[name], port, values));
        answer.catch(error => console.warn(`[VIDEO] "${name}" failed.`, error));
        return answer;
      },
  });
}
