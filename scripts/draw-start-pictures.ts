/** Draws the pictures of the welcome and of the maintenance break: `npx tsx scripts/draw-start-pictures.ts`. */
import { drawPictures, face, scene, standing } from './picture-studio';

/** A scene like a playing card; a turned one keeps its figure on the side that stays visible. */
const card = async (place: string, name: string, expression: string, x: number, y: number, turn: number) => `
  <div style="left:${x}px;top:${y}px;transform:rotate(${turn}deg);width:330px;height:480px;border-radius:32px;
    overflow:hidden;border:6px solid #fdebcb;background:url(${await scene(place)}) center/cover">
    ${await standing(name, expression, turn * 8 - 15, 70, 350)}</div>`;

/**
 * Elements later in the markup cover earlier ones, which is why the middle figure or card comes
 * last. A card turned by -9 shifts its figure to -9 * 8 - 15 = -87, one turned by 9 to 57 and the
 * straight one to -15. The awaits inside the list run one after another, so the figures take turns
 * on the one page that paints them.
 */
const pictures = [
  {
    file: 'public/assets/img/ui/ftue/pfps.png',
    size: { width: 720, height: 560 },
    markup:
      (await face('marrow/wren', 'happy', 30, 60, 190, '#2c8088')) +
      (await face('dark/amara', 'smile', 500, 50, 190, '#4a2f63')) +
      (await face('marrow/brannock', 'smile', 60, 300, 170, '#5d6d92')) +
      (await face('saffron/juno', 'wink', 490, 300, 180, '#12414d')) +
      (await face('saffron/auntie', 'smile', 275, 385, 160, '#7d5383')) +
      (await face('saffron/kavi', 'smirk', 220, 90, 280, '#d0617c')),
  },
  {
    file: 'public/assets/img/home/promo/friends.jpg',
    size: { width: 860, height: 640 },
    markup:
      `<img src="${await scene('saffron_market')}" style="width:100%;height:100%;object-fit:cover">` +
      (await standing('saffron/juno', 'happy', 95, 130, 330)) +
      (await standing('saffron/auntie', 'smile', 445, 130, 330)) +
      (await standing('saffron/kavi', 'smirk', 255, 90, 360)),
  },
  {
    file: 'public/assets/design-library/value_prop/nuf_value_prop_games.png',
    size: { width: 720, height: 620 },
    markup:
      (await card('marrow_harbour', 'marrow/odile', 'doubt', 40, 40, -9)) +
      (await card('dark_bridge', 'dark/amara', 'worried', 350, 40, 9)) +
      (await card('saffron_market', 'saffron/kavi', 'smirk', 195, 120, 0)),
  },
  {
    file: 'public/assets/img/badges/icon-romantic-choice.png',
    size: { width: 96, height: 96 },
    markup: `<svg viewBox="0 0 96 96"><circle cx="48" cy="48" r="46" fill="#d0617c"/>
      <path fill="#fdebcb" d="M48 74C30 62 21 52 21 40a14.5 14.5 0 0 1 27-7 14.5 14.5 0 0 1 27 7c0 12-9 22-27 34Z"/></svg>`,
  },
];

// This closes the shared browser at its end, so all markup with figures must be complete before
// the call. The `.jpg` file becomes a JPEG; the others become PNGs that stay transparent around
// their shapes.
await drawPictures(pictures);
