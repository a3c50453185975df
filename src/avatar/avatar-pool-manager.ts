import { AvatarModel } from './model/avatar-model';
import { AvatarView } from './views/avatar-view';

declare module '../app/registry' {
  interface Managers {
    avatarPool: AvatarPoolManager;
  }
}

const SIZE = 3;

/** A few avatar views and models that screens use in turn. One is never reserved: clear it before drawing. */
export class AvatarPoolManager {
  private readonly canvasPool: AvatarView[] = [];
  private readonly modelPool: AvatarModel[] = [];
  private canvasIndex = 0;
  private modelIndex = 0;

  createAvatars() {
    for (let count = 0; count < SIZE; count++) {
      this.canvasPool.push(new AvatarView());
      this.modelPool.push(new AvatarModel());
    }
  }

  /** Undefined until the avatars were created. */
  getNextCanvas(): AvatarView | undefined {
    this.canvasIndex = (this.canvasIndex + 1) % SIZE;
    return this.canvasPool[this.canvasIndex];
  }

  getNextModel(): AvatarModel | undefined {
    this.modelIndex = (this.modelIndex + 1) % SIZE;
    return this.modelPool[this.modelIndex];
  }

  getCanvasPoolSize() {
    return SIZE;
  }

  getCanvasIndex() {
    return this.canvasIndex;
  }

  getModelPoolSize() {
    return SIZE;
  }

  getModelIndex() {
    return this.modelIndex;
  }
}
