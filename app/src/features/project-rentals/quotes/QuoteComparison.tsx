/*
 * Shows the quote stored in a project and what comparing it with the gear list yields. A quote
 * comes in through the paste dialog, either typed there or from a waiting AI import; `read` stores
 * it in the project, closes the dialog and starts the comparison. The project is the one place
 * where the quote is kept, while the report comes from `useQuoteComparison`. Lines the project
 * lacks can go back from the panel into the gear list through `add`.
 */
import { ClipboardPaste, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useAiImports } from '@/core/ai'
import { useProjectAccess } from '@/core/collab'
import { hasChanged, updateProject } from '@/core/projects'
import { getRecords } from '@/core/records'
import { useRentalHouses } from '@/core/rental-houses'
import type { AiImportRow } from '@/data/ai'
import { categoryIdFor, devicesToGearItems, findOrCreateCategory } from '@/data/projects'
import { ownedGear } from '@/data/records/ownedGear'
import type { ParsedRentalQuote, QuoteItem } from '@/data/records/project-sections/parsedRentalQuote'
import { type QuoteComparisonReport, withOffer } from '@/data/rental-quotes'
import { type Translate, useTranslation } from '@/i18n'
import { Button, EmptyState } from '@/shared/components'
import { AiImportPendingBanner } from '@/shared/components/ai/AiImportPendingBanner'
import { DialogOnDemand } from '@/shared/components/DialogOnDemand'
import { TabPage } from '@/shared/components/projects/TabPage'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { showToast } from '@/shared/services/showToast'
import { getCurrencySign, getUserCurrency } from '@/shared/utils/currency'
import { formatDateSpan } from '@/shared/utils/dates'
import { generateId } from '@/shared/utils/generateId'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { formatSum } from '@/shared/utils/readAmount'
import type { Project } from '@/types'
import { useProjectBesidesTasks } from '../useProjectBesidesTasks'
import { QuoteComparisonPanel } from './QuoteComparisonPanel'
import { Unread } from './Unread'
import { useQuoteComparison } from './useQuoteComparison'
import './QuoteComparison.css'

/**
 * Loaded on demand, as it is needed just when somebody pastes or checks a quote.
 */
const PasteQuoteDialog = lazyWithRetry(() => import('./PasteQuoteDialog'), {
  componentName: 'PasteQuoteDialog',
})

/** What a rental house offers, beside what the project needs. It names prices, so not every member sees it. */
export default function QuoteComparison({ projectId }: ProjectTabProps) {
  const project = useProjectBesidesTasks(projectId)
  const { canViewBudget } = useProjectAccess(projectId)
  return project && canViewBudget ? <Comparison project={project} /> : null
}

/**
 * Separate from the gate above, so that its hooks run just for members who may see prices, and
 * with a project that is there.
 */
function Comparison({ project }: { project: Project }) {
  const { t, tPlural } = useTranslation()
  const [isPasting, setIsPasting] = useState(false)
  const imports = useAiImports('quotes', project.id)
  const [imported, setImported] = useState<AiImportRow | null>(null)
  // The dialog stands open while either of the two is set, so both have to be reset to close it.
  const close = () => {
    setIsPasting(false)
    setImported(null)
  }
  const houses = useRentalHouses()
  const comparison = useQuoteComparison(project, houses)
  const { quote, report } = comparison
  // Stores a quote or, with undefined, takes it away. It works on the project as it is when
  // written, not on the one last drawn, so that changes made meanwhile survive.
  const keep = (parsedRentalQuote: ParsedRentalQuote | undefined) =>
    updateProject(project.id, (current): Project => withOffer(current, parsedRentalQuote, houses), {
      actionDescription: t('rentalQuote.title', 'Quote Comparison'),
    })
  const read = (next: ParsedRentalQuote) => {
    // Each line gets a fresh id, which the panel uses as the key of its rows once compared.
    keep({ ...next, items: next.items.map((item) => ({ ...item, id: generateId() })) })
    // Ended after the quote is stored, so an import isn't used up before its content is in the
    // project. A quote that was simply pasted has none to end.
    if (imported) void imports.end([imported.id])
    close()
    // Comes after `keep`, since there is no stored quote to compare before. Nobody waits for it
    // here: the dialog is closed already.
    void comparison.compare()
  }
  const add = (items: readonly QuoteItem[]) => {
    const owner = { sourceLabel: t('provider.owned', 'Owned') }
    const gear = getRecords(ownedGear)
    // Takes over name and quantity alone, no prices of the house. A line with quantity 0 becomes
    // one piece. The rows are made once, outside the update, so their number is known for the
    // message below.
    const rows = devicesToGearItems(
      items.map(({ name, quantity }) => ({ name, quantity: quantity || 1 })),
      owner,
      gear,
    )
    const name = t('rentalQuote.category', 'From the quote')
    // Appends to the category named after the quote. `findOrCreateCategory` returns the list
    // together with the place of that category, so just the one at `index` is copied and the
    // others stay the same objects.
    const withRows = (current: Project): Project => {
      const id = categoryIdFor(current, { name })
      const { categories, index } = findOrCreateCategory(current.categories, name, id)
      return {
        ...current,
        categories: categories.map((category, place) =>
          place === index ? { ...category, items: [...category.items, ...rows] } : category,
        ),
      }
    }
    const actionDescription = t('rentalQuote.add', 'Add')
    // No message about added items when the project stayed as it was.
    if (!hasChanged(project.id, () => updateProject(project.id, withRows, { actionDescription }))) return
    showToast({
      type: 'success',
      message: tPlural('rentalQuote.added', rows.length, {
        one: '{count} item added to the gear list',
        other: '{count} items added to the gear list',
      }),
    })
  }
  const paste = t('rentalQuote.paste', 'Paste quote')
  return (
    <TabPage
      title={t('rentalQuote.title', 'Quote Comparison')}
      actions={
        quote && (
          <Button data-edits icon={ClipboardPaste} onClick={() => setIsPasting(true)}>
            {paste}
          </Button>
        )
      }
      {...(quote && {
        more: [
          {
            label: t('rentalQuote.remove', 'Remove quote'),
            icon: Trash2,
            danger: true,
            // Removing takes the same way as storing, so `withOffer` sees it too and the history
            // names it alike.
            onSelect: () => keep(undefined),
          },
        ],
        aside: (
          <>
            <Sums quote={quote} report={report} />
            <Unread lines={quote.unread} />
          </>
        ),
      })}
    >
      <AiImportPendingBanner
        surface="quotes"
        imports={imports}
        onReview={() => setImported(imports.rows[0] ?? null)}
      />
      {quote ? (
        <QuoteComparisonPanel comparison={comparison} onAdd={add} />
      ) : (
        <EmptyState
          illustration="list"
          title={t('rentalQuote.empty', 'No quote yet')}
          description={t(
            'rentalQuote.emptyText',
            'Paste what a rental house offers, and see what is missing and what it costs.',
          )}
          action={{ label: paste, edits: true, isMinor: true, onClick: () => setIsPasting(true) }}
        />
      )}
      {(isPasting || imported) && (
        <DialogOnDemand onClose={close}>
          <PasteQuoteDialog imported={imported} onRead={read} onClose={close} />
        </DialogOnDemand>
      )}
    </TabPage>
  )
}

/** What the report recommends, in the language of the screen: its own texts are English. */
function toDoOf(
  t: Translate,
  { unmatchedQuoteItems, unmatchedProjectItems }: QuoteComparisonReport['summary'],
) {
  // Each sentence appears just when its count is above zero. With 2 extra lines and nothing
  // missing there is one sentence, with the count 2; with both at zero the list is empty and the
  // line about everything matching stands in.
  const found = [
    unmatchedQuoteItems > 0 &&
      t(
        'rentalQuote.toDoExtra',
        '{count} item(s) from the quote are not in your project. Consider adding them to your project or removing from the quote.',
        { count: unmatchedQuoteItems },
      ),
    unmatchedProjectItems > 0 &&
      t(
        'rentalQuote.toDoMissing',
        '{count} item(s) in your project are missing from the quote. Request these from the rental house.',
        { count: unmatchedProjectItems },
      ),
  ].filter((text) => text !== false)
  return found.length
    ? found
    : [t('rentalQuote.toDoNothing', 'All items match between the quote and your project!')]
}

type SumsProps = { quote: ParsedRentalQuote; report: ReturnType<typeof useQuoteComparison>['report'] }

/** What a quote costs, and whether its lines say the same. */
function Sums({ quote, report }: SumsProps) {
  const { t, tPlural, locale } = useTranslation()
  // The net sum goes first, as the lines are net too; the caption in the card depends on the same
  // choice.
  const sum = quote.subtotal ?? quote.total
  // A quote that names no currency is taken to be in the user's own, and the notice about foreign
  // prices then stays away.
  const currency = quote.currency || getUserCurrency()
  const summary = report?.summary
  // With no sum printed in the quote, the one worked out from its lines is shown. Before a
  // comparison there is no summary either, and the card shows a dash.
  const stated = sum ?? summary?.calculatedSubtotal
  // A total with tax can't be held against net lines.
  const { subtotal, discount = 0 } = quote
  // Zero until there is a report, which keeps the warning below away until then.
  const lines = summary?.calculatedSubtotal ?? 0
  // Warns when the printed subtotal fits the lines neither before nor after the discount, as
  // houses print it either way. With lines of 100 and a discount of 10, both 100 and 90 pass,
  // while 95 is 5 off from each and gets the warning. Differences below a cent are put down to
  // rounding.
  const isOtherSum =
    lines > 0 &&
    subtotal !== null &&
    [lines, lines - discount].every((own) => Math.abs(own - subtotal) >= 0.01)
  // One row of a card, the label on the left and its value on the right.
  const fact = (label: string, value: string) => (
    <p className="line">
      <span className="grow">{label}</span>
      <b>{value}</b>
    </p>
  )
  return (
    <>
      <div className="ui-card">
        <span className="caps">
          {quote.subtotal === null ? t('rentalQuote.total', 'Quote') : t('rentalQuote.net', 'Quote, net')}
        </span>
        <div className="huge">
          {stated === undefined ? '–' : formatSum(stated, locale)}{' '}
          <small>{getCurrencySign(locale, currency)}</small>
        </div>
        {currency !== getUserCurrency() && (
          <p className="muted">
            {t('rentalQuote.foreign', 'The project’s prices are in {currency}: these don’t go into it.', {
              currency: getUserCurrency(),
            })}
          </p>
        )}
        {isOtherSum && (
          <p className="text-warning">
            {t('rentalQuote.addsUp', 'Its lines add up to {sum}.', {
              sum: formatSum(lines, locale),
            })}
          </p>
        )}
      </div>
      {report && summary && (
        <>
          <div className="ui-card">
            {summary.rentalPeriod.days > 0 &&
              fact(
                t('rentalQuote.period', 'Rental period'),
                `${formatDateSpan(summary.rentalPeriod.start, summary.rentalPeriod.end)}, ${tPlural('rentalQuote.days', summary.rentalPeriod.days, { one: '{count} day', other: '{count} days' })}`,
              )}
            {fact(
              t('rentalQuote.matched', 'Lines matched'),
              t('checklists.count', '{done} of {total}', {
                done: summary.matchedItems,
                total: summary.itemCount,
              }),
            )}
            {fact(
              t('rentalQuote.sameQuantity', 'Same quantity'),
              t('checklists.count', '{done} of {total}', {
                done: summary.quantityMatches,
                total: summary.matchedItems,
              }),
            )}
          </div>
          <div className="ui-card">
            <h3>{t('rentalQuote.toDo', 'What to do')}</h3>
            {toDoOf(t, summary).map((text) => (
              <p key={text}>{text}</p>
            ))}
          </div>
        </>
      )}
    </>
  )
}
