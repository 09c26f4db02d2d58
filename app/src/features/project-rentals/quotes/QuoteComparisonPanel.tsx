/*
 * Lists the quote line by line. Before a comparison the lines stand alone; with a report
 * `groupsOf` sorts them, along with gear the quote lacks, into four groups, and `Line` draws both
 * sides with the difference between them. Checks against the library are a separate result: they
 * are looked up per line and show up in either view. Nothing is changed here, since adding lines
 * goes up through `onAdd`.
 */
import { GitCompareArrows, LibraryBig, Plus, TriangleAlert } from 'lucide-react'
import type { QuoteItem } from '@/data/records/project-sections/parsedRentalQuote'
import type { QuoteComparisonReport, QuoteItemCheck, QuoteItemMatch } from '@/data/rental-quotes'
import { useTranslation } from '@/i18n'
import { Badge, Button, GroupHeader, StatusMark } from '@/shared/components'
import { formatQuantity } from '@/shared/utils/quantity'
import { formatSum } from '@/shared/utils/readAmount'
import type { useQuoteComparison } from './useQuoteComparison'

/**
 * One line of the comparison. With both sides it is a match, with `wanted` alone it is missing
 * from the quote, with `offered` alone it is extra.
 */
interface Row {
  id: string
  wanted?: { name: string; quantity: number } | null
  offered?: QuoteItem
}

/**
 * Lines without an id use their place in the report, which is unique among the matches.
 */
const rowOf = ({ quoteItem, projectItem }: QuoteItemMatch, index: number): Row => ({
  id: quoteItem.id ?? `${index}`,
  wanted: projectItem,
  offered: quoteItem,
})

/**
 * `onAdd` takes a list, so one line and a whole group go the same way.
 */
interface PanelProps {
  comparison: ReturnType<typeof useQuoteComparison>
  onAdd: (items: readonly QuoteItem[]) => void
}

/** The lines of the quote; once compared, beside those of the gear list, with what needs a person on top. */
export function QuoteComparisonPanel({ comparison, onAdd }: PanelProps) {
  const { t } = useTranslation()
  const { quote, report, checks, busy, compare, validate } = comparison
  if (!quote) return null
  const groups = report ? groupsOf(report) : null
  // The order of the keys is the order of the groups on the screen: what needs a decision first,
  // what matches last. The same keys pick the groups out of `groupsOf`.
  const names = {
    differs: t('rentalQuote.differs', 'Quantity differs'),
    missing: t('rentalQuote.missing', 'Missing from the quote'),
    extra: t('rentalQuote.extra', 'Not in your project'),
    same: t('rentalQuote.same', 'Matches'),
  }
  return (
    <div className="ui-card quote-lines">
      <div className="head">
        <Button size="sm" icon={GitCompareArrows} busy={busy === 'compare'} onClick={() => void compare()}>
          {t('rentalQuote.compare', 'Compare')}
        </Button>
        <Button
          size="sm"
          icon={LibraryBig}
          busy={busy === 'validate'}
          disabled={!quote.items.length}
          onClick={() => void validate()}
        >
          {t('rentalQuote.validate', 'Validate')}
        </Button>
      </div>
      {groups ? (
        (Object.keys(names) as (keyof typeof names)[]).map((kind) => {
          const rows = groups[kind]
          // A group without lines gets no heading.
          if (!rows.length) return null
          // Drops rows without an offer, which also gives the list the type `onAdd` asks for. The
          // button for all of them appears from two rows on, as a single one has its own.
          const extra = rows.flatMap(({ offered }) => offered ?? [])
          return (
            <section key={kind} aria-label={names[kind]}>
              <GroupHeader
                name={names[kind]}
                count={rows.length}
                {...(kind === 'extra' &&
                  rows.length > 1 && {
                    actions: (
                      <Button data-edits variant="link" onClick={() => onAdd(extra)}>
                        {t('rentalQuote.addAll', 'Add all')}
                      </Button>
                    ),
                  })}
              />
              <ul>
                {rows.map((row) => (
                  <Line
                    key={row.id}
                    row={row}
                    check={row.offered && checks?.get(row.offered)}
                    onAdd={kind === 'extra' ? onAdd : undefined}
                  />
                ))}
              </ul>
            </section>
          )
        })
      ) : (
        <ul>
          {quote.items.map((item, index) => (
            <Line key={item.id ?? index} row={{ id: '', offered: item }} check={checks?.get(item)} isPlain />
          ))}
        </ul>
      )}
    </div>
  )
}

/**
 * Puts each row into one group. Gear missing from the quote has a list of its own in the report,
 * because a match starts from a line of the quote. Wanted 3 and offered 2 goes to `differs`, 3 and
 * 3 to `same`, and an offer without a partner to `extra`.
 */
function groupsOf({ matches, unmatchedProjectItems }: QuoteComparisonReport) {
  const pairs = matches.map(rowOf)
  // Compares quantities alone, so the filters ask for `wanted` as well: otherwise an extra line
  // would turn up under `differs` too.
  const isSame = ({ wanted, offered }: Row) => wanted?.quantity === offered?.quantity
  return {
    differs: pairs.filter((row) => row.wanted && !isSame(row)),
    missing: unmatchedProjectItems.map((item): Row => ({ id: item.id, wanted: item })),
    extra: pairs.filter(({ wanted }) => !wanted),
    same: pairs.filter((row) => row.wanted && isSame(row)),
  }
}

/**
 * Without `onAdd` an extra line has no button. `check` is undefined until the line has been
 * validated, and then nothing is said about owning it or about the library.
 */
interface LineProps {
  row: Row
  check: QuoteItemCheck | undefined
  onAdd?: PanelProps['onAdd'] | undefined
  /** Nothing was compared yet. */
  isPlain?: boolean
}

function Line({ row: { wanted, offered }, check, onAdd, isPlain = false }: LineProps) {
  const { t, locale } = useTranslation()
  // Offered minus wanted: 2 offered for 3 wanted gives -1 and reads "1 fewer".
  const difference = (offered?.quantity ?? 0) - (wanted?.quantity ?? 0)
  // An unknown price leaves the column empty, whereas a price of 0 is shown.
  const price = (amount: number | null | undefined) =>
    typeof amount === 'number' ? formatSum(amount, locale) : ''
  // The total printed in the quote wins. Without it the daily rate times the quantity is shown, so
  // 2 pieces at 38 give 76; the number of days doesn't go into it. With neither there is no total.
  const total =
    offered?.lineTotal ?? (offered?.dailyRate != null ? offered.dailyRate * offered.quantity : null)
  // What stands between the two sides: a button, a warning or a mark that all is well. The cases
  // depend on their order.
  const state = () => {
    if (!wanted) {
      return (
        offered &&
        onAdd && (
          <Button data-edits size="sm" icon={Plus} onClick={() => onAdd([offered])}>
            {t('rentalQuote.add', 'Add')}
          </Button>
        )
      )
    }
    // Has to come before the difference is looked at: with 3 wanted and no offer that is -3 and
    // would read "3 fewer".
    if (!offered) return <Warning>{t('rentalQuote.lacks', 'Missing')}</Warning>
    if (!difference) return <StatusMark level="full" />
    // The wording carries the direction, so the number goes in without its sign.
    const count = Math.abs(difference)
    return (
      <Warning>
        {difference < 0
          ? t('rentalQuote.fewer', '{count} fewer', { count })
          : t('rentalQuote.more', '{count} more', { count })}
      </Warning>
    )
  }
  // A plain line leaves out the wanted side and the state, as there is nothing to hold it against
  // yet. An owned device that names no quantity counts as one in the badge.
  return (
    <li className={isPlain ? 'is-plain' : undefined}>
      {!isPlain && (
        <>
          <span className="wanted">
            {wanted ? (
              <>
                <b>{formatQuantity(wanted.quantity)}×</b> {wanted.name}
              </>
            ) : (
              <small className="muted">{t('rentalQuote.notListed', 'Not on the gear list')}</small>
            )}
          </span>
          <span className="state">{state()}</span>
        </>
      )}
      <span className="offered">
        {offered ? (
          <>
            <b>{formatQuantity(offered.quantity)}×</b> {offered.name}{' '}
            {check?.owned && (
              <Badge>{t('rentalQuote.owned', 'You own {count}', { count: check.owned.quantity ?? 1 })}</Badge>
            )}
            {check && !check.device && !check.owned && (
              <small className="muted">{t('rentalQuote.unknown', 'Not in the library')}</small>
            )}
          </>
        ) : (
          <small className="muted">{t('rentalQuote.notOffered', 'Not in the quote')}</small>
        )}
      </span>
      <span className="price secondary">{price(offered?.dailyRate)}</span>
      <b className="price">{price(total)}</b>
    </li>
  )
}

/**
 * The icon is hidden from screen readers, so the text has to say everything.
 */
const Warning = ({ children }: { children: string }) => (
  <span className="text-warning">
    <TriangleAlert aria-hidden="true" /> {children}
  </span>
)
