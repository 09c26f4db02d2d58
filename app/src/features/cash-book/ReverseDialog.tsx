/*
 * Asks for a reason and reverses one cash entry, booking it anew when a changed source is given.
 * The form passes the reason to reverseEntry, and the outcome comes back as a toast. The source
 * also picks the button label, the explanation and the success message, so the three agree with
 * what is done.
 */
import { reverseEntry } from '@/core/cashbook'
import type { CashSource } from '@/data/cashbook'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import { useTranslation } from '@/i18n'
import { FormDialog, TextField } from '@/shared/components'
import { useDraft } from '@/shared/hooks/forms/useDraft'
import { showToast } from '@/shared/services/showToast'
import { useKassenbuchToastMessages } from './cashWords'

interface ReverseDialogProps {
  entry: CashBookEntry
  /** The document behind the entry, where it has changed since: it is then booked anew. */
  source: CashSource | undefined
  onClose: () => void
}

export function ReverseDialog({ entry, source, onClose }: ReverseDialogProps) {
  const { t } = useTranslation()
  const { onError, onSuccess } = useKassenbuchToastMessages(showToast, t)
  const form = useDraft(
    { reason: '' },
    {
      name: null,
      // The reason goes on exactly as typed; no check in this draft stops an empty one. An
      // undefined source means a plain reversal.
      save: (_, { reason }) => {
        try {
          reverseEntry(entry.id, reason, source)
        } catch (error) {
          onError(error)
          // Leaving here keeps a refused reversal from reaching the success toast below, and
          // returns false to the form as the result of the save.
          return false
        }
        onSuccess(source ? 'rebooked' : 'reversed')
      },
    },
  )
  // A refusal has already been told by the toast, so hasFailed is overridden; the spread must come
  // first, or the value of the form would win.
  return (
    <FormDialog
      form={{ ...form, hasFailed: false }}
      title={t('kassenbuch.reverse.title', 'Reverse entry {number}', { number: entry.belegNr })}
      action={
        source
          ? t('kassenbuch.reverse.anew', 'Reverse and book anew')
          : t('kassenbuch.reverse.action', 'Reverse')
      }
      onClose={onClose}
    >
      <p className="secondary">
        {source
          ? t(
              'kassenbuch.reverse.textAnew',
              'The entry stays in the book. One of today takes it back, and another one of today says what is true now.',
            )
          : t('kassenbuch.reverse.text', 'The entry stays in the book. A new one of today takes it back.')}
      </p>
      <TextField label={t('kassenbuch.reverse.reason', 'Why')} autoFocus {...form.field('reason')} />
    </FormDialog>
  )
}
