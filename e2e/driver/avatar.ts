import type { PlayerAvatarConfig } from '../../src/avatar/player/player-avatar-manager';
import type { Phone } from './phone';

/** No picture of the library has this colour. */
export const GREEN = [0, 255, 64];

/** A PNG of one colour. */
export async function greenPicture(phone: Phone): Promise<Buffer> {
  const address = await phone.page.evaluate(colour => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 600, height: 700 });
    Object.assign(canvas.getContext('2d')!, { fillStyle: `rgb(${colour})` }).fillRect(0, 0, 600, 700);
    return canvas.toDataURL();
  }, GREEN);
  return Buffer.from(address.split(',')[1]!, 'base64');
}

/** Whether the stage of a story or a preview has exactly this colour somewhere. */
export const stageShows = (phone: Phone, colour: number[]) =>
  phone.page.evaluate(([red, green, blue]) => {
    const stage = document.querySelector<HTMLCanvasElement>(
      '#screen-container canvas, .story:not(.removed) canvas',
    );
    const context = new OffscreenCanvas(40, 80).getContext('2d')!;
    if (stage?.width) context.drawImage(stage, 0, 0, 40, 80);
    const { data } = context.getImageData(0, 0, 40, 80);
    return data.some(
      (value, at) => at % 4 === 0 && value === red && data[at + 1] === green && data[at + 2] === blue,
    );
  }, colour);

/** Answers the file picker of a cropper. */
export const pick = (phone: Phone, buffer: Buffer, name = 'me.png') =>
  phone.page.locator('input[type=file]:enabled').setInputFiles({ name, mimeType: 'image/png', buffer });

export async function openCloset(phone: Phone, category: string) {
  await phone.goto('/#avatar');
  await phone.tap('Customize');
  await phone.tap(category);
}

/** The built avatar and the own picture, as the device keeps them. */
export const avatars = async (phone: Phone) =>
  (await phone.stored<PlayerAvatarConfig>('playerAvatarConfig'))!.avatars;
