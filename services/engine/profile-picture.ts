/*
 * Replaces the signed-in account's picture with an uploaded JPEG or PNG and answers with its new
 * path and detected type.
 */
import { z } from 'zod';
import type { CreationApi } from '../../contracts/engine/creation';
import { signedInAccount } from '../accounts';
import { dropPicture, keepPicture, pictureTypeOf } from '../pictures';
import { parse } from '../plumbing/checks';
import { type Handlers, Refusal } from '../plumbing/framework';
import { Upload } from '../plumbing/multipart';

const form = z.object({ image: z.instanceof(Upload) });

export const profilePicture = {
  /** The picture is the signed-in user's, whoever the form's `aid` names. */
  '/v1/user/profile/avatar': call => {
    const account = signedInAccount(call);
    const { bytes } = parse(form, call.uncheckedBody).image;
    // The type is read from the bytes themselves, not from what the upload calls itself.
    const type = pictureTypeOf(bytes);
    if (type !== 'image/jpeg' && type !== 'image/png')
      throw new Refusal(400, { message: 'That is neither a JPEG nor a PNG' });
    // The old picture goes while `account.imageUrl` still names it, and only after the type check,
    // so a refused upload changes nothing.
    dropPicture(call.state, account.uuid, account.imageUrl ?? '');
    account.imageUrl = keepPicture(call.state, account.uuid, bytes);
    return { success: true, image: { path: account.imageUrl, type } };
  },
} satisfies Handlers<CreationApi>;
