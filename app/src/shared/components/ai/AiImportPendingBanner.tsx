/*
 * Shows a notice while imports wait for a screen, with their number and the source name of the
 * first one. Reviewing is left to the caller through onReview. Discarding goes through
 * useArmedAction, whose armed state changes the button's words and colour and is dropped when the
 * button loses focus.
 */
import type { AiImports } from '@/core/ai'
import type { AiImportSurface } from '@/data/ai'
import { useTranslation } from '@/i18n'
import { useArmedAction } from '@/shared/hooks/ui/useArmedAction'
import { Button } from '../Button'
import { Notice } from '../Notice'

interface AiImportPendingBannerProps {
  surface: AiImportSurface
  imports: AiImports
  onReview: () => void
}

/** Says that an assistant has read something for this screen. Nothing of it counts before somebody has looked at it. */
export function AiImportPendingBanner({ surface, imports, onReview }: AiImportPendingBannerProps) {
  const { t, tPlural } = useTranslation()
  const { rows, end } = imports
  // This stands above the early return because React needs the same hooks in every render. It ends
  // all rows, not just the one that is named in the notice.
  const discard = useArmedAction(() => void end(rows.map(({ id }) => id)))
  const [newest] = rows
  if (!newest) return null
  // The Record type demands a name for each surface, so a new one without a name fails the type
  // check.
  const names: Readonly<Record<AiImportSurface, string>> = {
    expenses: t('aiImports.surface.expenses', 'Expenses'),
    invoices: t('aiImports.surface.invoices', 'Invoices'),
    callSheets: t('aiImports.surface.callSheets', 'Call Sheets'),
    quotes: t('aiImports.surface.quotes', 'Quote Comparison'),
  }
  return (
    <Notice
      data-testid="ai-import-banner"
      title={tPlural(
        'aiImports.waiting',
        rows.length,
        {
          one: '{surface}: your assistant has read {count} document',
          other: '{surface}: your assistant has read {count} documents',
        },
        { surface: names[surface] },
      )}
      actions={
        <>
          <Button onClick={onReview}>{t('aiImports.review', 'Review')}</Button>
          <Button
            variant={discard.isArmed ? 'danger' : 'quiet'}
            onClick={discard.press}
            onBlur={discard.disarm}
          >
            {discard.isArmed
              ? t('aiImports.discardSure', 'Discard them?')
              : t('aiImports.discard', 'Discard all')}
          </Button>
        </>
      }
    >
      {newest.sourceName}
    </Notice>
  )
}
