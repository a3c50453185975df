/*
 * Defines the rules for the publish form, the registration form and the code entry. The publish
 * schema is built by a function because its length limits and tag groups come from the engine's
 * settings, while the other two are fixed. The exported value types are the schemas' outputs, so
 * they describe text after trimming and rewriting.
 */
import {
  type EngineSettings,
  LARGEST_COVER,
  type TagGroups,
  TITLE,
  TITLE_MESSAGE,
  withPlainPunctuation,
} from '../../../contracts/engine/creation';
import { createStoryTagsValidationSchema } from '../../package/kit/utilities/create-story-tags-validation-schema';
import { z } from '../../package/kit/utilities/zod';

const COVER_TYPES = ['image/jpeg', 'image/png', 'image/gif'];
/** Of any alphabet, and with what names hold: Okafor-Lind, O’Neill. */
const NAME = /^[\p{L}\p{N}][\p{L}\p{M}\p{N}\s'’-]*[\p{L}\p{M}\p{N}]$/u;
const NAME_MESSAGE = 'Only letters and numbers are allowed';
/**
 * Accepts an unbroken run of letters and digits, or hexadecimal groups of 8-4-4-4-12 joined by
 * hyphens: "ab12" passes, "ab-12" fails.
 */
const CODE = /^([a-z\d]+|[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12})$/i;

/**
 * A missing file passes, as the cover is optional, and so does one of exactly the largest size.
 */
export const checkIfFilesAreTooBig = (file?: Blob) => !file || file.size <= LARGEST_COVER;
/**
 * Looks at the type that the blob declares, not at its bytes.
 */
export const checkIfFilesAreCorrectType = (file?: Blob) => !file || COVER_TYPES.includes(file.type);

/**
 * Trimming comes first, so a text of spaces alone counts as empty.
 */
const required = (message: string) => z.string().trim().min(1, message);

/** A field shows the message of its first failing rule. */
export function createValidationSchema(limits: EngineSettings['limits'], groups: TagGroups) {
  const { max } = limits.book_title_max;
  // Punctuation is rewritten before the length and pattern rules, so these judge the text that the
  // form puts out.
  return z.object({
    storyTitle: required('Name your story')
      .overwrite(withPlainPunctuation)
      .max(max, `Use at most ${max} characters`)
      .regex(TITLE, TITLE_MESSAGE),
    episodeTitle: required('Name the first episode')
      .overwrite(withPlainPunctuation)
      .max(limits.story_title_max.max, 'Too Long')
      .regex(TITLE, TITLE_MESSAGE),
    episodeDescription: z.string().max(limits.story_summary_max.max, 'Too Long!'),
    cover: z
      .custom<Blob>()
      .optional()
      .refine(checkIfFilesAreTooBig, 'Covers must be less than 1MB in size')
      .refine(checkIfFilesAreCorrectType, 'Covers must be .jpg, .png or .gif only'),
    fileName: z.string(),
    currentTags: createStoryTagsValidationSchema(groups),
  });
}

export type PublishValues = z.output<ReturnType<typeof createValidationSchema>>;

/**
 * The email format is checked only once the text isn't empty, so an empty field gets just the
 * first message.
 */
export const registrationSchema = z.object({
  firstName: required('Required!')
    .min(2, 'Use at least 2 characters')
    .max(16, 'Use at most 16 characters')
    .regex(NAME, NAME_MESSAGE),
  lastName: required('Required!').min(2, 'Too Short').max(16, 'Too Long').regex(NAME, NAME_MESSAGE),
  email: required('Enter your email address').pipe(z.email('This is not a valid email address')),
});

export type Registration = z.output<typeof registrationSchema>;

export const codeSchema = z.object({
  token: required('Please enter a code').regex(CODE, 'Please enter a valid code'),
});
