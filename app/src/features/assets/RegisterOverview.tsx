/*
 * Draws the head of the asset register: the sums of the year, and under them one notice at most
 * besides the standing note on German rules. The slate needs at least one row, and its disposal
 * cell at least one disposal. The notice is chosen by rank: deleted gear without an answer comes
 * first, then depreciation that asks to be posted, then overlays that were skipped. The component
 * keeps no state of its own: figures come in through the summary and the posting plan, and its
 * buttons answer through the callbacks.
 */
import type { AssetSummary } from '@/data/billing'
import { useTranslation } from '@/i18n'
import { Button, Notice, Slate, SlateCell } from '@/shared/components'
import { GermanRulesNotice } from '@/shared/components/GermanRulesNotice'
import { formatSum } from '@/shared/components/sales'
import type { useAfaPlan } from './PostingDialog'

interface RegisterOverviewProps {
  summary: AssetSummary
  /**
   * Three parts of the plan are read: the posted entries tell whether the year was posted at all,
   * isDue whether that posting still stands, and total is the amount named before the first
   * posting.
   */
  posting: ReturnType<typeof useAfaPlan>
  /** The year is over, and its depreciation isn't in the books. */
  asksToPost: boolean
  /** Deleted gear of which nobody has said where it went. */
  open: readonly string[]
  /**
   * Reached only from the notice that shows while the list of open gear is empty, so every deleted
   * item has to be answered for before posting is offered here.
   */
  onPost: () => void
  onShowDisposals: () => void
  /**
   * Gets the id of the first open item, not the whole list.
   */
  onOpen: (id: string) => void
}

/** The sums of a year, and below them the one thing that waits for a person. */
export function RegisterOverview({
  summary: { year, rows, totals, disposals, disposalTotals, skippedGearOverlays },
  posting,
  asksToPost,
  open,
  onPost,
  onShowDisposals,
  onOpen,
}: RegisterOverviewProps) {
  const { t, tPlural, locale } = useTranslation()
  // Gives the number alone, so each place that uses it adds the € sign itself, as unit or as text.
  const money = (amount: number) => formatSum(amount, locale)
  // One item is dealt with at a time. With ['a', 'b'] the notice counts 2 items and its button
  // opens 'a'; an empty list gives undefined, and the next notice in rank gets its turn.
  const [first] = open
  // Posted and due can both be true, when the sums changed after posting. The caption then drops
  // the word "posted", and the notice speaks of a change instead of an amount that isn't posted
  // yet.
  const isPosted = posting.posted.length > 0
  return (
    <div className="asset-overview">
      <GermanRulesNotice>
        {t(
          'assets.germanRules',
          'Assets depreciate here by German rules: month by month, and those up to 800 € at once. Other rules may hold in the country of your business.',
        )}
      </GermanRulesNotice>
      {rows.length > 0 && (
        <Slate>
          <SlateCell caption={t('assets.column.costPlain', 'Cost')} unit="€">
            {money(totals.acquisitionCost)}
          </SlateCell>
          <SlateCell
            caption={t('assets.afaOf', 'AfA {year}', { year })}
            unit={isPosted && !posting.isDue ? t('assets.posted', '€, posted') : '€'}
          >
            {money(totals.currentYearAfa)}
          </SlateCell>
          <SlateCell caption={t('assets.valueShort', 'End of {year}', { year })} unit="€">
            {money(totals.restbuchwert)}
          </SlateCell>
          {disposals.length > 0 && (
            <SlateCell
              caption={tPlural('assets.disposalCount', disposals.length, {
                one: '{count} disposal',
                other: '{count} disposals',
              })}
            >
              <button type="button" onClick={onShowDisposals}>
                {disposalTotals.gainLoss > 0 && '+'}
                {money(disposalTotals.gainLoss)} €
              </button>
            </SlateCell>
          )}
        </Slate>
      )}
      {first ? (
        <Notice
          tone="warning"
          actions={
            <Button size="sm" onClick={() => onOpen(first)}>
              {t('assets.open.answer', 'Say what became of it')}
            </Button>
          }
        >
          {tPlural('assets.open.count', open.length, {
            one: '{count} deleted item still has a value',
            other: '{count} deleted items still have a value',
          })}
        </Notice>
      ) : asksToPost ? (
        <Notice
          tone="warning"
          actions={
            <Button size="sm" onClick={onPost}>
              {t('assets.posting.action', 'Post AfA')}
            </Button>
          }
        >
          {isPosted
            ? t('assets.posting.changed', 'AfA {year} has changed since it was posted.', { year })
            : t('assets.posting.due', 'AfA {year} isn’t posted yet: {amount} €.', {
                year,
                amount: money(posting.total),
              })}
        </Notice>
      ) : (
        skippedGearOverlays.length > 0 && (
          <Notice>
            {tPlural('assets.skipped', skippedGearOverlays.length, {
              one: 'What was noted of {count} item is left out: its record was deleted for good.',
              other: 'What was noted of {count} items is left out: their records were deleted for good.',
            })}
          </Notice>
        )
      )}
    </div>
  )
}
