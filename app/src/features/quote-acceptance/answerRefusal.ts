/*
 * Turns the code of a refused answer into a text for the customer. A code in the table gives its
 * own text, an unknown one the error that came with it, and no code at all the advice to send
 * again.
 */
import type { Submitted } from '@/data/quotes/public/createAcceptQuoteSubmitter'
import type { Translate } from '@/i18n'

/** Why an answer was not taken, and what to do. */
export function answerRefusal({ code = '', error }: Extract<Submitted, { ok: false }>, t: Translate): string {
  const texts: Readonly<Record<string, string>> = {
    closed: t(
      'quotes.public.visitOver',
      'Two hours have passed since the postal code was entered. Reload this page and enter it again.',
    ),
    withdrawn: t(
      'quotes.public.withdrawnNow',
      'This quote was withdrawn while you were reading. Ask whoever sent it for a new one.',
    ),
    expired: t('quotes.public.expiredNow', 'The last day of this quote is over. Ask for a new one.'),
    changed: t('quotes.public.changed', 'The quote has changed. Reload this page to read it again.'),
    other_answer: t(
      'quotes.public.otherAnswer',
      'This quote was answered differently before. Reload this page to see how.',
    ),
    signature: t(
      'quotes.public.badSignature',
      'The signature can’t be read. Leave it out, or draw it again.',
    ),
  }
  // `hasOwn` looks only at the table's own entries; a code such as "toString" would otherwise find
  // an inherited function instead of a text.
  if (Object.hasOwn(texts, code)) return texts[code] ?? error
  // Without a code the answer may not have arrived: sending it again is safe.
  return code
    ? error
    : t('quotes.public.notSent', 'The answer was not sent. Check the connection, then press again.')
}
