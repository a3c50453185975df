/*
 * Builds dialogs from plain records and keeps the open ones in a map under their ids. Opening
 * appends a container to one shared host, registers the dialog as an overlay and returns the id. A
 * single click listener on the host finds the entry through the id on the container and either
 * closes it or passes the tap to the owner. Every close goes through the map, so the callback of a
 * dialog runs at most once.
 */
import { html, type TrustedMarkup } from '../../markup';
import { afterMotion } from '../../timing/after-motion';
import { type ClassNames, classList, setContent } from '../content';
import { enterOverlay, OVERLAY_LEVEL } from '../overlay';
import '../controls.css';
import './modal.css';

type Close = (value?: unknown) => void;

export interface HostedDialog {
  /** The whole dialog; replaces the title and the body. */
  html?: TrustedMarkup;
  title?: string;
  body?: TrustedMarkup;
  classModifiers?: ClassNames;
  containerClassModifiers?: ClassNames;
  /** A tap beside the dialog closes it. */
  cancelable?: boolean;
  /** Receives every other tap inside. */
  handleClick?: (event: Event, close: Close) => void;
}

/**
 * What `close` needs to undo an opening; `leave` is the function that `enterOverlay` returned.
 */
interface Entry {
  container: HTMLElement;
  cancelable: boolean;
  callback: Close;
  handleClick: NonNullable<HostedDialog['handleClick']>;
  leave: () => void;
}

const EXIT_MS = 750;

/** Shows dialogs that are described by a record; each is closed by its id. */
export class ModalManager {
  /**
   * Counts up and is never set back, so an old id can't hit a newer dialog.
   */
  nextId = 1;
  modals = new Map<string, Entry>();
  private host: HTMLElement | undefined;

  /** Holds all its dialogs. */
  get element(): HTMLElement {
    if (!this.host) {
      this.host = document.createElement('div');
      this.host.className = 'modal-host';
      this.host.addEventListener('click', this);
    }
    // Puts the host back when something has taken it out of the page.
    if (!this.host.isConnected) document.body.append(this.host);
    return this.host;
  }

  open(dialog: HostedDialog, callback: Close = () => {}): string {
    const id = String(this.nextId++);
    const modal = document.createElement('div');
    modal.className = 'modal';
    modal.role = 'dialog';
    modal.ariaModal = 'true';
    modal.classList.add(...classList(dialog.classModifiers));
    setContent(
      modal,
      dialog.html
        ? html`<div class="modal-content">${dialog.html}</div>`
        : html`
          ${dialog.title && html`<h2 class="modal-header">${dialog.title}</h2>`}
          ${dialog.body && html`<div class="modal-body">${dialog.body}</div>`}`,
    );

    const container = document.createElement('div');
    container.className = 'modal-container';
    container.classList.add(...classList(dialog.containerClassModifiers));
    container.dataset.modalId = id;
    container.append(modal);
    this.element.append(container);

    const leave = enterOverlay({
      element: modal,
      level: OVERLAY_LEVEL.dialog,
      dismiss: () => {
        // Without `cancelable` the dialog stays and the answer is undefined.
        if (!dialog.cancelable) return undefined;
        this.close(id);
        return true;
      },
    });
    this.modals.set(id, {
      container,
      cancelable: dialog.cancelable ?? false,
      callback,
      handleClick: dialog.handleClick ?? (() => {}),
      leave,
    });
    return id;
  }

  /** Without an id it closes the dialog opened last, when that one is still open. */
  close(id = String(this.nextId - 1), value?: unknown) {
    // After opening 1 and 2 and closing 2, `nextId` is 3: a call without an id looks for 2, finds
    // nothing and leaves 1 open.
    const entry = this.modals.get(id);
    if (!entry) return;
    // Removed before anything else happens, so a second close, even from within the callback,
    // returns early.
    this.modals.delete(id);
    const { container } = entry;
    container.classList.add('anim-out');
    container.firstElementChild?.classList.add('anim-out');
    container.inert = true;
    entry.leave();
    void afterMotion(container, EXIT_MS).then(() => container.remove());
    // Runs at once and last, when the overlay has been left but the container may still be fading.
    entry.callback(value);
  }

  handleEvent(event: Event) {
    const container = (event.target as Element).closest<HTMLElement>('.modal-container');
    const id = container?.dataset.modalId;
    const entry = id && this.modals.get(id);
    if (!entry) return;
    // Only a tap on the container itself counts as beside the dialog. If the dialog isn't
    // cancelable, that tap goes to `handleClick` too.
    if (entry.cancelable && event.target === container) this.close(id);
    else entry.handleClick(event, value => this.close(id, value));
  }
}

export const modalManager = new ModalManager();
