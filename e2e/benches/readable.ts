import { findPlayButton } from '../driver/landing';
import type { StandIn } from '../driver/stand-in';
import { type Bench, median, type Row } from '../measures/bench';
import { type Seen, startToReadable, tapToReadable } from '../measures/readable';
import { slowDown } from '../measures/slow-phone';

const READERS = 5;
const FEED = '.showcase-screen .cover:not(.tombstone) .cover__title';
const WORDS = '.story :not([inert]) > nrv-dialogue';

/** A new reader, who starts the app twice and opens a book. */
async function visit(standIn: StandIn) {
  const phone = await standIn.phone({ open: false });
  const first = await startToReadable(phone, FEED);
  // The start loads more behind its first screen.
  await phone.page.waitForTimeout(3000);
  const later = await startToReadable(phone, FEED);
  const open = async (title: string) => {
    const play = await findPlayButton(phone.page, title);
    await phone.page.waitForTimeout(3000);
    return tapToReadable(phone, play, WORDS);
  };
  const play = await open('Saffron After Midnight');
  await phone.reader.leave();
  await slowDown(phone);
  const slowPlay = await open('Saffron After Midnight');
  await phone.close();
  return { first, later, play, slowPlay };
}

/** What the eyes of a reader with a fast phone wait for, and how long a curtain hides what is there. */
export const bench: Bench = {
  async run(standIn) {
    const visits: Awaited<ReturnType<typeof visit>>[] = [];
    for (let reader = 0; reader < READERS; reader++) visits.push(await visit(standIn));
    const rows = (name: string, of: keyof (typeof visits)[0], limit?: number): Row[] => {
      const middle = (time: (seen: Seen) => number) => median(visits.map(visit => time(visit[of])));
      return [
        { name: `${name} (ms)`, value: middle(({ readable }) => readable), limit },
        {
          name: `${name}: of this covered (ms)`,
          value: middle(({ there, readable }) => readable - there),
          limit: 150,
        },
      ];
    };
    return [
      ...rows('First visit: to a readable feed', 'first'),
      ...rows('Later start: to a readable feed', 'later'),
      {
        name: 'First visit against a later start',
        value: median(visits.map(({ first, later }) => first.readable / later.readable)),
        limit: 3,
      },
      ...rows('"Play" to readable words', 'play', 200),
      // There the words are ready before the picture behind them, and are uncovered together.
      ...rows('"Play" to readable words, on a slow phone', 'slowPlay').slice(0, 1),
    ];
  },
};
