/*
 * Tells whether the user has an author id; missing, zero or non-numeric ids count as none.
 */
import { app } from '../../app/registry';

export const isCreator = () => Boolean(Number(app.user.userData.authorId));
