/*
 * Turns errors of the account service into sentences for the person, in the language of the
 * translate function given. The general mapper looks for a known code first, then for a waiting
 * time in the message, then for familiar words in it, and ends with a general sentence. The
 * mappers for a changed address and a deleted account check for too many requests first, know a
 * few codes of their own, and otherwise show the message of the error itself.
 */
import type { Translate } from '@/i18n'
import { formatDate } from '@/shared/utils/dates'

/**
 * Whatever was thrown is cast to this, so no field can be relied on, and a code may be a number as
 * well as a string.
 */
interface AuthFailure {
  message?: string
  code?: unknown
  error_code?: unknown
  status?: number
  statusCode?: number
}

/**
 * Shared by the code server_full and by the pattern for errors that carry only the words.
 */
const sayFull = (t: Translate) =>
  t('account.errors.serverFull', 'The server has no room left. Your data here is safe; try again later.')

/**
 * Tried from top to bottom against the message in lower case, and the first match wins. "network:
 * invalid login credentials" therefore speaks of the password, not of the connection. A new
 * pattern must be written in lower case and placed before any broader one.
 */
const patterns: [pattern: RegExp, say: (t: Translate) => string][] = [
  [
    /invalid login credentials|invalid email or password|invalid credentials/,
    (t) => t('settings.user.errors.invalidCredentials', 'Incorrect email or password.'),
  ],
  [
    /email not confirmed|not confirmed|confirm your email/,
    (t) =>
      t(
        'settings.user.errors.emailNotConfirmed',
        'Please confirm your email address first — check your inbox for the confirmation link.',
      ),
  ],
  [
    /rate limit|too many|429/,
    (t) => t('settings.user.errors.rateLimited', 'Too many attempts. Please wait a moment and try again.'),
  ],
  [/no room left/, sayFull],
  [
    /captcha/,
    (t) =>
      t('settings.user.errors.captchaFailed', 'Human verification failed. Please try again in a moment.'),
  ],
  [
    /network|failed to fetch|fetch failed|load failed|timeout/,
    (t) => t('settings.user.errors.network', 'Network error. Check your connection and try again.'),
  ],
]

/** Codes of the server that the person can do something about. */
const codes: Record<string, (t: Translate, failure: AuthFailure) => string> = {
  weak_password: (t) =>
    t('account.errors.weakPassword', 'Others would guess this password. Take a longer or less common one.'),
  same_password: (t) =>
    t('account.errors.formerPassword', 'You have had this password before. Take a new one.'),
  // The day is taken from the text of the message, the first date written like 2031-05-09. Without
  // one, or without a message, the sentence names no day.
  user_banned: (t, { message = '' }) => {
    const [day] = /\d{4}-\d\d-\d\d/.exec(message) ?? []
    return day
      ? t(
          'account.errors.deletedUntil',
          'This account is being deleted. From {date} on you can create a new one.',
          {
            date: formatDate(day),
          },
        )
      : t('account.errors.deleted', 'This account is being deleted. You can create a new one after that.')
  },
  otp_expired: (t) => t('account.errors.linkUsed', 'This link was used or has expired. Ask for a new mail.'),
  sign_in_first: (t) => t('account.errors.signInFirst', 'Sign in first, then open the link again.'),
  mfa_verification_failed: (t) =>
    t('account.errors.wrongCode', 'This code is wrong or was used. Wait for the next one.'),
  no_passkey: (t) =>
    t('account.errors.noPasskey', 'This device gave no passkey: it isn’t here, or the request was refused.'),
  passkey_known: (t) =>
    t('account.errors.passkeyKnown', 'This device already has a passkey for your account.'),
  recovery_code_wrong: (t) =>
    t('account.errors.wrongRecoveryCode', 'This recovery code is wrong or was used.'),
  database_unavailable: (t) =>
    t(
      'account.errors.serverDown',
      'The server has a problem with its storage. Your data here is safe; try again later.',
    ),
  server_full: sayFull,
  insecure_page: (t) =>
    t('account.errors.insecure', 'Accounts need a secure page. Open Kelvora by an address with https.'),
  session_not_found: (t) => t('account.errors.sessionEnded', 'Your session has ended. Sign in again.'),
  insufficient_aal: (t) => t('account.errors.needsFactor', 'Confirm this with your second factor.'),
}

/**
 * Prefers code to error_code and makes a string of it, so the number 429 becomes "429". An error
 * without either gives the empty string, which none of the comparisons below match.
 */
const codeOf = ({ code, error_code }: AuthFailure) => String(code ?? error_code ?? '')

/** Whoever refuses more tries says in English for how long: the server, or this device. */
function sayHowLong({ message }: AuthFailure, t: Translate): string | null {
  // "min" fits "minutes" too. Without a match count is undefined, the calculation gives NaN, and
  // the function answers null, as it does for a wait of 0.
  const [, count, unit] = /please wait (\d+) (second|min)/i.exec(String(message)) ?? []
  // Seconds are rounded up to whole minutes: 841 / 60 is about 14.02 and gives 15, while "15 min"
  // is divided by 1 and stays 15.
  const minutes = Math.ceil(Number(count) / (unit === 'second' ? 60 : 1))
  return minutes
    ? t('account.errors.wait', 'Too many attempts. Try again in {minutes} min.', { minutes })
    : null
}

/** What the forms say of an error of the account service. */
export function mapAuthErrorMessage(error: unknown, t: Translate): string {
  const failure = (error ?? {}) as AuthFailure
  // Asks for own keys only, because a code such as "constructor" would otherwise find a function
  // that every object inherits and call it.
  const byCode = Object.hasOwn(codes, codeOf(failure)) ? codes[codeOf(failure)] : undefined
  if (byCode) return byCode(t, failure)
  // Comes before the patterns: "too many" would match there as well, and the waiting time would be
  // lost.
  const howLong = sayHowLong(failure, t)
  if (howLong) return howLong
  const message = String(failure.message ?? '').toLowerCase()
  const [, say] = patterns.find(([pattern]) => pattern.test(message)) ?? []
  return say?.(t) ?? t('settings.user.errors.generic', 'Something went wrong. Please try again.')
}

/** Whoever shows once more who they are has typed no address that could be wrong. */
export const sayFailedProof = (error: unknown, t: Translate): string =>
  codeOf((error ?? {}) as AuthFailure) === 'invalid_credentials'
    ? t('account.errors.wrongPassword', 'This is not your current password.')
    : mapAuthErrorMessage(error, t)

/**
 * The same refusal may show up as status, statusCode or code, depending on who threw it.
 */
const isTooMany = ({ status, statusCode, code }: AuthFailure) =>
  status === 429 || statusCode === 429 || String(code) === '429'

const sayTooMany = (error: AuthFailure, t: Translate) =>
  sayHowLong(error, t) ?? t('account.errors.tooMany', 'Too many attempts. Please try again later.')

/**
 * The check for 429 stands before the codes, so a refusal with status 429 and code email_exists is
 * reported as too many attempts. An error with none of these codes keeps its own message, which is
 * how the finished sentence of a failed proof gets through.
 */
export function mapChangeEmailError(error: AuthFailure | null | undefined, t: Translate): string {
  if (!error) return t('account.errors.unknown', 'An unknown error occurred.')
  if (isTooMany(error)) return sayTooMany(error, t)
  const code = codeOf(error)
  if (code === 'email_exists') return t('account.errors.emailTaken', 'This email is already in use.')
  if (code === 'invalid_email') return t('account.errors.emailInvalid', 'Invalid email address.')
  if (code === 'session_not_found') return t('account.errors.signInAgain', 'Please sign in again and try.')
  if (code === 'same_email')
    return t('account.errors.sameEmail', 'New email must be different from the current one.')
  // An empty message also leads to the general sentence, which ?? would not do.
  return error.message || t('account.errors.emailFailed', 'Failed to update email.')
}

/**
 * Takes the same steps as for the address, with the codes of a deletion. Here too the sentence of
 * a failed proof passes through as the message, so its error must not be given a code or status on
 * the way.
 */
export function mapDeleteAccountError(error: AuthFailure | null | undefined, t: Translate): string {
  if (!error) return t('account.errors.unknown', 'An unknown error occurred.')
  if (isTooMany(error)) return sayTooMany(error, t)
  const code = codeOf(error)
  if (code === 'session_not_found') return t('account.errors.signInAgain', 'Please sign in again and try.')
  if (code === 'unauthorized')
    return t('account.errors.unauthorized', 'You are not authorized to perform this action.')
  if (code === 'delete_failed')
    return t('account.errors.deleteFailed', 'Failed to delete account. Please try again.')
  return error.message || t('account.errors.deleteRefused', 'Failed to delete account.')
}
