import { expect, test } from 'vitest';
import { createCanvas } from '../../core/pictures/canvas';
import { loadImage } from '../../core/pictures/images';
import { encodeCanvas } from '../../package/cropper/encode-canvas';
import { ChatFailure } from '../../platform/ports/chat-port';
import type { ChannelSession } from '../client/channel-session';
import { Uploads } from './uploads';

test('a long screenshot is scaled down once the service finds it too large', async () => {
  // Answers with the received height as the address, so the test can read the size that got
  // through.
  const ask = async (_: string, { picture }: { picture: string }) => {
    const { height } = await loadImage(picture);
    if (height > 4096) throw new ChatFailure(400, 'The picture is too large');
    return { file: `${height}` };
  };
  const session = { client: { ask }, channel: { can: () => true } } as unknown as ChannelSession;
  const uploads = new Uploads(session, '');
  const png = await encodeCanvas(createCanvas(100, 9000), 'image/png');
  uploads.uploadNewFiles([new File([png], 'chat.png', { type: png.type })]);
  // uploadNewFiles returns before the upload is done, so the address is polled.
  await expect.poll(() => uploads.items[0]?.address).toBe('4096');
});
