/*
 * Shows a warning that counts the late entries and offers one button to bring them into today. The
 * click hands the ids of all entries in the late prop to enterToday in a single call. The
 * component keeps no state of its own, so the notice changes only when its parent passes another
 * list.
 */
import { enterToday } from '@/core/cashbook'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { showToast } from '@/shared/services/showToast'
import { useKassenbuchToastMessages } from './cashWords'

/** Another device wrote these down before it heard that the sheet of their days was handed out. */
export function LateNotice({ late }: { late: readonly CashBookEntry[] }) {
  const { t, tPlural } = useTranslation()
  const { onError } = useKassenbuchToastMessages(showToast, t)
  const move = () => {
    try {
      // enterToday runs synchronously, so this try catches what it throws; a refusal becomes an
      // error toast, and success shows none from here.
      enterToday(late.map(({ id }) => id))
    } catch (error) {
      onError(error)
    }
  }
  return (
    <Notice
      tone="warning"
      actions={
        <Button size="sm" onClick={move}>
          {tPlural('kassenbuch.lateToday', late.length, {
            one: 'Enter it today',
            other: 'Enter them today',
          })}
        </Button>
      }
    >
      {tPlural('kassenbuch.late', late.length, {
        one: '{count} entry came after the cash sheet of its day: the sheet lacks it.',
        other: '{count} entries came after the cash sheets of their days: the sheets lack them.',
      })}
    </Notice>
  )
}
