import { useState } from 'react'
import { useIsDownloaded } from '@/core/records'
import { isOpeningOutdated } from '@/data/accounting/ledger'
import type { FiscalYear } from '@/data/records/fiscalYears'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useSyncStatus } from '@/shared/hooks/sync/useSyncStatus'
import { formatDate } from '@/shared/utils/dates'
import { OpeningDialog } from './OpeningDialog'
import { useFoundOpening } from './useFoundOpening'
import type { Ledger } from './useLedger'

interface OutdatedOpeningProps {
  ledger: Ledger
  said: NonNullable<NonNullable<Ledger['beginning']>['said']>
  year: FiscalYear
}

/** Papers of the last days before the books often come after their beginning. */
export function OutdatedOpening({ ledger, said, year: { start, transition } }: OutdatedOpeningProps) {
  const { t } = useTranslation()
  const [isOpen, setIsOpen] = useState(false)
  const found = useFoundOpening(ledger, start)
  const { lockedCount } = useSyncStatus()
  const isDownloaded = useIsDownloaded()
  // What is missing on this device would be taken for a change.
  if (!transition || !isDownloaded || lockedCount) return null
  const isOutdated = ledger.hasShares
    ? isOpeningOutdated(said, { ...transition, gain: 0 }, { ...found, stammkapital: 0 })
    : isOpeningOutdated(said, transition, found)
  if (!isOutdated) return null
  return (
    <>
      <Notice
        tone="warning"
        title={t('ledger.outdated.title', 'Papers from before {day} say something else by now', {
          day: formatDate(start),
        })}
        actions={
          <Button size="sm" onClick={() => setIsOpen(true)}>
            {t('ledger.outdated.check', 'Check opening balance')}
          </Button>
        }
      >
        {t('ledger.outdated.text', 'Until you take that over, it is missing here and in the taxable profit.')}
      </Notice>
      {isOpen && <OpeningDialog ledger={ledger} onClose={() => setIsOpen(false)} />}
    </>
  )
}
