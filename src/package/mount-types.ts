/** Unmounts a screen; a second call does nothing. */
export type Disposer = () => void;

export type MountOptions<Props> = Props & { container: HTMLElement };

export type Mount<Props> = (options: MountOptions<Props>) => Disposer;

export interface Unmountable {
  unmount: Disposer;
}

export interface CardController<Props> extends Unmountable {
  /** Nothing of the earlier properties remains. */
  rerenderWithProps(props: Props): void;
}

export interface StripController extends Unmountable {
  pause(): void;
  resume(): void;
}
