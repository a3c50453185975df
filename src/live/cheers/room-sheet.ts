import { app } from '../../app/registry';
import { El } from '../../core/elements';
import type { TrustedMarkup } from '../../core/markup';
import type { Scope } from '../../core/scope';
import { setShown } from '../../core/ui/parts';
import { SlidingPanel } from '../../multiplayer/widgets/sliding-panel';
import './sheets.css';

/** A bottom sheet over a room's screen. A tap beside it only closes it, and it keeps the player's balance current. */
export class RoomSheet extends SlidingPanel {
  private readonly backdrop = El('div', 'room-sheet-backdrop removed');

  /** `onDismiss` hears the close button, a tap outside and the back button. */
  constructor(scope: Scope, screen: HTMLElement, markup: TrustedMarkup, onDismiss: () => unknown) {
    super(scope, markup, onDismiss);
    this.el.classList.add('room-sheet');
    screen.append(this.backdrop, this.el);
    for (const closer of [this.backdrop, ...this.el.querySelectorAll('.sliding-panel-close')])
      scope.listen(closer, 'click', onDismiss);
    scope.listen(window, 'heartsbalanceupdated', () => this.showBalance());
    scope.add(() => {
      this.backdrop.remove();
      this.el.remove();
    });
  }

  override open() {
    super.open();
    this.showBalance();
    setShown(this.backdrop, true);
  }

  override close() {
    super.close();
    setShown(this.backdrop, false);
  }

  private showBalance() {
    this.el.querySelector('.room-sheet-hearts')?.replaceChildren(app.hearts.textAs(String));
  }
}
