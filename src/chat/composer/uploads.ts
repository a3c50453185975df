/*
 * Collects the pictures for the next message and uploads each as soon as it is chosen. A file gets
 * an item without an address at once; the service's answer fills the address in, and a failure
 * removes the item and notifies the user. Sending takes all items out. If the send fails, they go
 * to a list in the session's store, from where an open composer takes them back.
 */
import { makeAutoObservable } from 'mobx';
import { MOST_ATTACHMENTS } from '../../../contracts/hosted-chat';
import { MOST_PICTURE_BYTES } from '../../../contracts/pictures';
import { readAsDataURL } from '../../core/pictures/images';
import { compressJpeg } from '../../package/cropper/encode-canvas';
import { drawImageFile } from '../../package/cropper/image-file-to-data-url';
import type { ChatFailure } from '../../platform/ports/chat-port';
import { ChannelCapabilities } from '../api/tables';
import type { ChannelSession } from '../client/channel-session';

export const ACCEPTED_FILES = ['image/png', 'image/jpeg', 'image/gif', 'image/webp'];
const LONGEST_SIDE = 2048;

export interface Upload {
  id: string;
  /** Known once the service has the picture. */
  address?: string;
}

const shrink = async (photo: File, longestSide?: number) =>
  compressJpeg(await drawImageFile(photo, longestSide), { quality: 0.9, fileSize: 800, accuracy: 0.9 });

/** The pictures that go with the next message. */
export class Uploads {
  items: Upload[] = [];

  constructor(
    private readonly session: ChannelSession,
    private readonly key: string,
  ) {
    makeAutoObservable(this, {}, { autoBind: true, deep: false });
  }

  get isEnabled() {
    return this.session.channel.can(ChannelCapabilities.UploadFile);
  }

  get filesLeft() {
    // Pictures taken back after a failed send can bring the items above the limit, hence the lower
    // bound of 0.
    return this.isEnabled ? Math.max(0, MOST_ATTACHMENTS - this.items.length) : 0;
  }

  get isBusy() {
    return this.items.some(({ address }) => !address);
  }

  uploadNewFiles(files: Iterable<File>) {
    if (!this.isEnabled) return;
    const chosen = [...files];
    // With 2 places left and 5 files chosen, the first 2 stay and the other 3 are the surplus.
    const surplus = chosen.splice(this.filesLeft);
    if (surplus.length > 0) {
      const names = surplus.map(({ name }) => name).join(', ');
      this.session.addNotification(
        `A message can have ${MOST_ATTACHMENTS} pictures. Left out: ${names}`,
        'error',
      );
    }
    for (const file of chosen) {
      if (!ACCEPTED_FILES.includes(file.type))
        this.session.addNotification('Only pictures can be uploaded', 'error');
      else if (file.size > MOST_PICTURE_BYTES && file.type === 'image/gif')
        this.session.addNotification(`A GIF can have ${MOST_PICTURE_BYTES / 1e6} MB at most`, 'error');
      else void this.upload(file);
    }
  }

  remove(id: string) {
    this.items = this.items.filter(item => item.id !== id);
  }

  takeAll() {
    const { items } = this;
    this.items = [];
    return items;
  }

  /** What a failed send gave back, for the composer that is open by then. */
  get returned() {
    return this.session.store.getUnsentList<Upload>(this.key);
  }

  putBack(items: Upload[]) {
    // Goes to the store and not to the items, as this composer may be gone when the send fails.
    this.session.store.setUnsentList(this.key, [...items, ...this.returned]);
  }

  takeReturned() {
    this.items = [...this.returned, ...this.items];
    this.session.store.setUnsentList(this.key, []);
  }

  private async upload(file: File) {
    const id = crypto.randomUUID();
    // The item is there before the upload starts, so it takes up a place and keeps the message
    // from being sent without it.
    this.items = [...this.items, { id }];
    try {
      const answer = await this.send(file);
      // If the user has removed the item meanwhile, no id matches and the answer is dropped.
      this.items = this.items.map(item => (item.id === id ? { id, address: answer.file } : item));
    } catch (error) {
      this.remove(id);
      this.session.addNotification((error as ChatFailure).reason ?? 'Error uploading image', 'error');
    }
  }

  private async send(file: File) {
    const { client, channel } = this.session;
    const ask = async (picture: Blob) =>
      client.ask('sendImage', { cid: channel.cid, picture: await readAsDataURL(picture) });
    // A photo as a phone takes it is several times too large.
    if (file.size > MOST_PICTURE_BYTES) return ask(await shrink(file, LONGEST_SIDE));
    try {
      return await ask(file);
    } catch (refusal) {
      // Another status has nothing to do with the picture, so a smaller one wouldn't help. A GIF
      // isn't redrawn, as a JPEG would lose its animation.
      if ((refusal as ChatFailure).status !== 400 || file.type === 'image/gif') throw refusal;
      // A long screenshot or a panorama has few bytes and too many pixels. A broken file can't be drawn.
      const smaller = await shrink(file).catch(() => undefined);
      // The service's refusal tells the user more than a failure to draw.
      if (!smaller) throw refusal;
      return ask(smaller);
    }
  }
}
