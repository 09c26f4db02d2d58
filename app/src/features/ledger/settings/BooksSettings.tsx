/*
 * Shows how the company works out its profit, lets it switch between EÜR and Bilanz, and offers
 * the archive for auditors. The accounting profile decides which rows appear, while the ledger
 * supplies the closed years, the first year of the books and the sources for the journal. Changing
 * to the Bilanz and correcting the opening balance both go through the same OpeningDialog; the way
 * back to the EÜR writes the profile directly.
 */
import { useState } from 'react'
import { patchProfile, useResolvedAccountingProfile } from '@/core/companies'
import { journalWithin } from '@/data/accounting/ledger'
import { isCorporation } from '@/data/companies'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink } from '@/shared/components'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { OpeningDialog } from '../OpeningDialog'
import { useLedger } from '../useLedger'
import { ArchiveCard } from './ArchiveCard'

/** Settings of the books: how the company finds its profit, and what auditors get. */
export default function BooksSettings() {
  const { t } = useTranslation()
  // Only opens the dialog. Nothing in the profile changes here when somebody presses the button
  // for the Bilanz.
  const [isOpening, setIsOpening] = useState(false)
  const ledger = useLedger()
  const profile = useResolvedAccountingProfile()
  // Without a profile this is false, so the page shows the EÜR and hands no journal to the
  // archive.
  const isBilanz = profile?.gewinnermittlungsart === 'bilanz'
  // A corporation gets no button back to the EÜR, even while its opening balance can still be
  // edited.
  const mustBilanz = isCorporation(profile?.legalForm)
  /** Before their first day there was no journal, whatever one could make of the receipts today. */
  const journalOf = ({ from, to }: { from: string; to: string }) => {
    // The later of both days wins. If the books begin on 2024-01-01 and the period on 2023-07-01,
    // the journal starts on 2024-01-01; a period that begins later keeps its own first day.
    // Without a beginning the period is taken as it is.
    const start = ledger.beginning?.year.start ?? from
    return journalWithin(ledger.sources, { from: from > start ? from : start, to })
  }
  // One closed year is enough. The whole row then disappears, and with it both the correction of
  // the opening balance and the return to the EÜR.
  const isLocked = ledger.fiscalYears.some(({ closedAt }) => closedAt)
  return (
    <>
      <SettingsCard title={t('ledger.settings.method', 'Profit')}>
        <SettingsRow
          title={
            isBilanz
              ? t('ledger.settings.bilanz', 'Bilanz: double-entry books')
              : t('ledger.settings.euer', 'EÜR: income less expenses')
          }
          description={
            mustBilanz
              ? t('ledger.settings.mustBilanz', 'A GmbH or UG has to draw up a Bilanz.')
              : isBilanz
                ? undefined
                : t('ledger.settings.euerText', 'Enough for freelancers and small businesses.')
          }
        >
          {isBilanz ? (
            <ButtonLink to="/accounting/annual-statement">
              {t('ledger.settings.open', 'Open annual statement')}
            </ButtonLink>
          ) : (
            <Button onClick={() => setIsOpening(true)}>
              {t('ledger.settings.change', 'Change to the Bilanz')}
            </Button>
          )}
        </SettingsRow>
        {isBilanz && !isLocked && (
          <SettingsRow
            title={t('ledger.settings.opening', 'Opening balance')}
            description={t(
              'ledger.settings.openingText',
              'It can be corrected until the first year is locked.',
            )}
          >
            <Button onClick={() => setIsOpening(true)}>{t('ledger.settings.edit', 'Edit')}</Button>
            {!mustBilanz && (
              <Button onClick={() => patchProfile({ gewinnermittlungsart: 'euer' })}>
                {t('ledger.settings.back', 'Back to the EÜR')}
              </Button>
            )}
          </SettingsRow>
        )}
      </SettingsCard>
      <ArchiveCard today={ledger.today} journalOf={isBilanz ? journalOf : undefined} />
      {isOpening && <OpeningDialog ledger={ledger} onClose={() => setIsOpening(false)} />}
    </>
  )
}
