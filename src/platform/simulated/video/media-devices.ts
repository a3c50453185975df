import type { VideoPermissions } from '../../ports/video-port';

export type MediaKind = 'audio' | 'video';

const WANTED = {
  audio: { echoCancellation: true, noiseSuppression: true },
  video: { width: { ideal: 640 }, facingMode: 'user' },
};

/** Not every browser tells a permission's state, so a granted request is remembered. */
let wasGranted = false;

async function hasDevice(kind: MediaKind) {
  const devices = (await navigator.mediaDevices?.enumerateDevices()) ?? [];
  return devices.some(device => device.kind === `${kind}input`);
}

/** Nothing on a machine without such a device. Fails when the user refuses. */
export async function openTrack(kind: MediaKind): Promise<MediaStreamTrack | undefined> {
  if (!(await hasDevice(kind))) return undefined;
  return (await navigator.mediaDevices.getUserMedia({ [kind]: WANTED[kind] })).getTracks()[0];
}

const PERMISSIONS = { audio: 'microphone', video: 'camera' } as const;

/** Runs when the user gives the permission in the browser's own settings. */
export async function onceAllowed(kind: MediaKind, run: () => unknown) {
  const status = await navigator.permissions.query({ name: PERMISSIONS[kind] }).catch(() => undefined);
  status?.addEventListener('change', () => status.state === 'granted' && run());
}

const answer = (camera: boolean, microphone: boolean): VideoPermissions => ({
  hasPermission: camera && microphone,
  permissions: { camera, microphone },
});

/** A device that the machine lacks counts as granted: its player takes part with a portrait. */
export async function getPermissionStatus() {
  const isGranted = async (kind: MediaKind) => {
    if (!(await hasDevice(kind))) return true;
    const status = await navigator.permissions.query({ name: PERMISSIONS[kind] }).catch(() => undefined);
    return status?.state === 'granted' || (wasGranted && status?.state !== 'denied');
  };
  return answer(await isGranted('video'), await isGranted('audio'));
}

/** Asks for both at once, and closes them again: they are open only while the player broadcasts. */
export async function requestPermissions() {
  const [audio, video] = await Promise.all([hasDevice('audio'), hasDevice('video')]);
  try {
    if (audio || video) {
      const stream = await navigator.mediaDevices.getUserMedia({ audio, video });
      for (const track of stream.getTracks()) track.stop();
    }
    wasGranted = true;
  } catch (error) {
    if ((error as Error).name !== 'NotAllowedError') throw error;
    wasGranted = false;
  }
  return answer(wasGranted || !video, wasGranted || !audio);
}
