/*
 * Plays a book as plain text and buttons, to try what its memories and place survive: reloads,
 * slow saves, failed requests. A click goes to take, which does what the button's data attributes
 * ask, waits for it, and redraws everything from the reader and the memory. After each drawing the
 * saved place is asked from the server and shown apart from the place on screen.
 */
import './memory/memory.css';
import { app } from '../../src/app/registry';
import { Latest } from '../../src/core/latest';
import { setMarkup } from '../../src/core/markup';
import { getStoryThumbnailPath } from '../../src/core/pictures/covers';
import { Toast } from '../../src/core/ui/toast';
import { createAnswerPurchases } from '../../src/memory/create-choice-memory';
import { Memory } from '../../src/memory/variables/memory';
import type { DevelopmentPage } from '../development-page';
import { rehearse } from '../rehearse';
import { signIn } from '../sign-in';
import { Reader } from './memory/reader';
import { readerTemplate } from './memory/reader.template';

/** Reads a book with nothing but its memories, its saved places and its prices: "#memory/2" is the third book. */
export const page: DevelopmentPage = {
  title: 'What a story remembers',
  group: 'Stories',
  async open(host, scope) {
    await signIn();
    // Must be set before the first drawing, since the reader takes the prices of its answers from
    // here.
    app.COSTS = await app.Managers.serverGateway.getChoiceCosts();
    const { choiceMemoryManager: memory, engineService } = app.Managers;
    const { results } = await app.storyManager.getStoriesIdsBySearchAndTags();
    // Without a number in the address the second book opens. A number past the end, or a text that
    // isn't a number, finds nothing and falls back to the first.
    const bookId = results[Number(location.hash.split('/')[1] ?? 1)] ?? results[0]!;
    const reader = new Reader(memory, createAnswerPurchases());
    await reader.open(bookId);
    if (scope.isEnded) return;
    const root = document.createElement('main');
    root.className = 'reader';
    host.append(root);

    const latest = new Latest();
    /** Asks the server itself what it knows; all writes before have ended then. */
    async function showSaved() {
      const run = latest.start();
      // Looked up anew each time, because every drawing replaces the element.
      const status = root.querySelector('.reader__saved')!;
      status.textContent = 'Saving…';
      await memory.getCurrentEpisodeForBook(bookId);
      const { latestResumePoint: point } = await engineService.getResumePoint(memory.currentPlay!.thread.id);
      // Two quick clicks start two runs; the answer to the first is dropped even if it comes last.
      if (run.isStale) return;
      // Steps count from 0 inside and from 1 on screen, so index 4 reads "step 5".
      status.textContent = point
        ? `Saved at ${point.branchName}, step ${point.stepIndex + 1}.`
        : 'Nothing is saved yet.';
    }

    function show() {
      const { book, chapter } = reader.episode;
      const { branch, index } = memory.getCurrentStoryGraphLocation();
      setMarkup(
        root,
        readerTemplate({
          title: book.bookTitle,
          cover: app.storyManager.imageHost + getStoryThumbnailPath(book),
          chapter,
          place: `${branch}, step ${index + 1}`,
          hearts: app.hearts.balance,
          speaker: reader.speaker,
          text: memory.substituteVariables(reader.step.text ?? '…'),
          answers: reader.answers,
          memories: [...memory.currentPlay!.memoryBank.memories.values()].filter(
            entry => entry instanceof Memory,
          ),
        }),
      );
      // Comes after the markup, which holds the status line it writes to. It isn't awaited, so the
      // reader can go on while a save is still under way.
      void showSaved();
    }

    const actions: Record<string, () => unknown> = {
      goOn: () => reader.goOn(),
      startOver: () => reader.startOver(),
      reload: () => location.reload(),
      async slowSaves() {
        await rehearse({ path: '/save', stall: 2000, times: 3 });
        Toast.show({ title: 'The next three saves take two seconds each.' });
      },
      async noMemories() {
        // The failure is arranged before the book is reopened, so that it is this opening that
        // meets it.
        await rehearse({ path: `/getStoryVariables/${bookId}`, status: 503 });
        await reader.open(bookId);
      },
    };

    async function take({ dataset }: HTMLElement) {
      if (dataset.do) await actions[dataset.do]?.();
      // The answers are worked out again on each reading; the number from the button is the index
      // in that list.
      if (dataset.answer) await reader.answer(reader.answers[Number(dataset.answer)]!);
      if (dataset.remember) {
        // Written as a Remember step of the story would be, so the buttons go through the same
        // code as a book. The value 1 is the amount of one press.
        const action = { type: dataset.remember, variable: dataset.key!, value: 1 };
        await memory.evaluateRememberActionsIfAny({ type: 'Remember', action });
        // Changing a memory here moves no step, and it is the steps that save, so this change has
        // to be saved by itself.
        await memory.pushSavePointToServer();
      }
      // The wait may outlast the page, and then there is nothing to draw.
      if (!scope.isEnded) show();
    }

    scope.listen(root, 'click', (event: MouseEvent) => {
      // A tap may land on an icon or text inside the button, so the button is looked for upwards.
      const button = (event.target as Element).closest<HTMLElement>('button');
      if (!button) return;
      // Drawing comes last in take, so after a failed action the page stays as it was and the
      // button can be pressed again.
      take(button).catch(() => Toast.show({ title: 'Something went wrong. Please try again!' }));
    });
    show();
  },
};
