/*
 * Holds the wording of the cash book: names for the entry types, texts for refusals and toasts for
 * finished actions. Components call the hook with a toast function and a translator, then use
 * onError or onSuccess after their action. An error goes through refusalText first, so that a
 * known refusal code gives advice rather than a raw message.
 */
import { CashBookError } from '@/data/cashbook'
import type { CashEntryType } from '@/data/records/cashBookEntries'
import type { Translate } from '@/i18n'
import type { showToast } from '@/shared/services/showToast'

export const cashTypeName = (t: Translate, type: CashEntryType): string =>
  ({
    income: t('kassenbuch.type.income', 'Cash income'),
    expense: t('kassenbuch.type.expense', 'Cash expense'),
    deposit: t('kassenbuch.type.deposit', 'Owner deposit'),
    withdrawal: t('kassenbuch.type.withdrawal', 'Owner withdrawal'),
    transfer: t('kassenbuch.type.transfer', 'To or from the bank'),
  })[type]

/** Why the book refused something, and what to do. */
function refusalText(t: Translate, error: unknown): string | undefined {
  // Undefined lets onError go on to its own fallbacks for errors that are not from the cash book.
  if (!(error instanceof CashBookError)) return undefined
  // The map is partial, so a code may have no text here. A negative balance has two readings: when
  // the field is reversalOfId, it was the reversal that the till could not cover, and there is no
  // amount or day for the user to correct.
  const texts: Partial<Record<CashBookError['code'], string>> = {
    'cashEntry.negativeBalance':
      error.field === 'reversalOfId'
        ? t(
            'kassenbuch.refused.reversal',
            'The till no longer holds that much. Count it first, then reverse the entry.',
          )
        : t(
            'kassenbuch.refused.balance',
            'The till would hold less than nothing on a day. Check amount and day.',
          ),
    'cashEntry.locked': t('kassenbuch.refused.locked', 'This entry is locked. Reverse it to correct it.'),
    'cashEntry.closed': t(
      'kassenbuch.refused.closed',
      'The cash book is closed on this day. Enter it today.',
    ),
    'cashEntry.register': t('kassenbuch.refused.archived', 'This till is archived and takes no new entries.'),
    'cashEntry.reversedTwice': t('kassenbuch.refused.twice', 'This entry was reversed before.'),
  }
  // A code without a text falls back to the message that the error carries.
  return texts[error.code] ?? error.message
}

/**
 * A new kind needs a text in the record below as well; the type of that record makes the compiler
 * ask for it.
 */
type Done = 'added' | 'edited' | 'reversed' | 'rebooked' | 'locked' | 'counted' | 'corrected'

/** What the page says after each action. */
export function useKassenbuchToastMessages(toast: typeof showToast, t: Translate) {
  const done: Readonly<Record<Done, string>> = {
    added: t('kassenbuch.toast.added', 'Entry added'),
    edited: t('kassenbuch.toast.edited', 'Entry saved'),
    reversed: t('kassenbuch.toast.reversed', 'Entry reversed'),
    rebooked: t('kassenbuch.toast.rebooked', 'Entry reversed and booked anew'),
    locked: t('kassenbuch.toast.locked', 'Entry locked'),
    counted: t('kassenbuch.toast.counted', 'Count saved'),
    corrected: t('kassenbuch.toast.corrected', 'Difference booked'),
  }
  return {
    // The first text that is not empty wins: the refusal, then the message of an Error, then the
    // generic sentence. The chain uses || and not ??, so an empty message also falls through. A
    // thrown plain string gets the generic sentence.
    onError: (error: unknown) =>
      toast({
        type: 'error',
        message:
          refusalText(t, error) ||
          (error instanceof Error && error.message) ||
          t('kassenbuch.toast.genericError', 'Something went wrong. Please try again.'),
      }),
    // Takes any string, and a kind without a text shows nothing. Object.hasOwn matters here: with
    // a plain lookup, "toString" would find the inherited function and pass it on as a message.
    onSuccess: (kind: string) => {
      if (Object.hasOwn(done, kind)) toast({ type: 'success', message: done[kind as Done] })
    },
  }
}
