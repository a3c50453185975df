/*
 * Stores the memes that players make, lists them and deletes them. The preview goes to the picture
 * store under an owner name made from the meme's uid, and the record keeps the address that comes
 * back. So the uid has to be drawn first when adding, and picture and record have to go together
 * when deleting.
 */
import { z } from 'zod';
import type { MemeRecord, ProfilesApi } from '../../contracts/game-server/profiles';
import { dropPicture, keepPicture } from '../pictures';
import { anyRecord, checked, id, text } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import { table } from '../plumbing/state';
import { playerOf } from './players';

/**
 * The index fits '/getUserMemes', which asks for one player's memes by time.
 */
const memesOf = table<{ uid: string; playerId: string; url: string; data: MemeRecord; time: number }>(
  'memes',
  {
    indexes: [['playerId', 'time']],
  },
);

const memeData = z.object({
  id,
  backgroundImage: text(),
  foregroundImage: text(),
  objects: z.array(anyRecord(10_000)).max(20),
  previewImage: z.string(),
});

/** A meme's picture is its own, also where two memes look alike. */
const pictureOwner = (uid: string) => `meme ${uid}`;

export const memes = {
  '/addUserMeme': checked({ memeData }, call => {
    const { state, body } = call;
    const { playerId } = playerOf(call);
    const uid = String(state.nextId('meme'));
    const url = keepPicture(state, pictureOwner(uid), body.memeData.previewImage);
    memesOf(state).set(uid, { uid, playerId, url, data: body.memeData as MemeRecord, time: state.now() });
    return 'success';
  }),

  '/getUserMemes': call => {
    // The newest first.
    const own = memesOf(call.state).find({ playerId: playerOf(call).playerId }, { orderBy: 'time desc' });
    return { memes: own.map(({ uid, url, data }) => ({ uid, url, data })) };
  },

  '/deleteMeme': checked({ memeUid: id }, call => {
    const { state, body } = call;
    const meme = memesOf(state).get(body.memeUid);
    // A meme that does not exist has no playerId to match, so it gets the same 404 as one that
    // belongs to somebody else.
    if (meme?.playerId !== playerOf(call).playerId) throw new Refusal(404, { message: 'No such meme' });
    // Needs the owner name and address from the record, which was read above.
    dropPicture(state, pictureOwner(meme.uid), meme.url);
    memesOf(state).delete(meme.uid);
    return 'success';
  }),
} satisfies Handlers<ProfilesApi>;
