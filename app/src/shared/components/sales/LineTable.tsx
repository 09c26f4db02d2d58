import { CornerDownLeft, Plus } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, useCallback, useLayoutEffect, useRef, useState } from 'react'
import { unitInName } from '@/data/invoices'
import { useTranslation } from '@/i18n'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { isComposing } from '@/shared/utils/isComposing'
import { currencyUnit } from '@/shared/utils/readAmount'
import { whenLeft } from '@/shared/utils/whenLeft'
import { Button, Dialog, type Suggestion, TypeaheadInput } from '..'
import { formatSum, lineSum } from './figures'
import { LineFields } from './LineFields'
import { LineRows } from './LineRows'
import {
  addLine,
  changeLine,
  type LineEdit,
  moveLine,
  newLine,
  removeLine,
  type SalesLine,
} from './lineEdits'
import { isText } from './lineParts'
import type { PriceDisplay } from './PriceDisplayToggle'
import './LineTable.css'

/** What somebody may mean who types a line, such as a product. */
export interface LineSuggestion extends Suggestion {
  makeLine: () => Partial<SalesLine>
}

interface LineTableProps {
  lines: readonly SalesLine[]
  /** Changes the lines; without it nobody can. */
  onEdit?: (edit: LineEdit) => void
  /** Code of three letters, such as "EUR". */
  currency: string
  display?: PriceDisplay
  /** No tax is charged, whatever the lines say. */
  isTaxFree?: boolean
  /** What new lines begin with. */
  defaults?: Partial<SalesLine>
  /** What fits the text of a new line, the best first. */
  suggest?: (text: string) => readonly LineSuggestion[]
  /** Other ways to add lines. They may open a new one at once. */
  actions?: ReactNode | ((add: (fields: Partial<SalesLine>) => void) => ReactNode)
  /** Further fields for what can be said of a line. */
  more?: (line: SalesLine, onChange: (patch: Partial<SalesLine>) => void) => ReactNode
  /** Sums of the subtotals, by line. */
  subtotals?: ReadonlyMap<string, number>
}

const noSuggestions = () => []

/** Lets somebody type the next line: in the field for it, or in the sheet of phones. */
export function beginLine(form: HTMLElement | null): void {
  const field = form?.querySelector<HTMLElement>('.sales-line.add input')
  if (field) field.focus()
  else form?.querySelector<HTMLElement>('.sales-line.head button')?.click()
}

/** What is filled in first of a line: its name, the quantity and the price. */
const stopsIn = (line: Element | null | undefined) => [
  ...(line?.querySelectorAll<HTMLElement>('.what textarea, .figure:not(.tax) input') ?? []),
]

/** Lets somebody fill in what a line lacks. */
export function editLine(form: HTMLElement | null, id: string, field: 'text' | 'quantity' | 'price'): void {
  // One that is open already has fields instead of its row.
  form?.querySelector<HTMLElement>(`[data-line="${CSS.escape(id)}"]`)?.click()
  setTimeout(() => {
    const line = document.querySelector('.sales-sheet') ?? form?.querySelector('.sales-line.is-open')
    stopsIn(line).at({ text: 0, quantity: 1, price: -1 }[field])?.focus()
  })
}

/** Where Enter leads within a line: from its name to the quantity and on to the price. */
function fieldAfter(field: EventTarget): HTMLElement | undefined {
  const stops = stopsIn((field as HTMLElement).closest('.sales-line, .sales-sheet'))
  const index = stops.indexOf(field as HTMLElement)
  return index < 0 ? undefined : stops[index + 1]
}

/**
 * The lines of an invoice, a quote or a delivery note. By keyboard: type a text, Enter, quantity, Enter, price, Enter, and
 * the next text. On closed lines arrows move, with Alt they move the line; Enter edits and Delete removes.
 */
export function LineTable({
  lines,
  onEdit,
  currency,
  display = 'netto',
  isTaxFree = false,
  defaults,
  suggest = noSuggestions,
  actions: otherActions,
  more,
  subtotals,
}: LineTableProps) {
  const { t, locale, tPlural } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  const [openId, setOpenId] = useState<string | null>(null)
  /** The line that was just begun, as long as its sheet is open. */
  const [newId, setNewId] = useState<string | null>(null)
  /** The new line whose description has led on. */
  const [namedId, setNamedId] = useState<string | null>(null)
  /** The line that was just begun, as long as nobody chose its unit: its name may say it. */
  const withoutUnit = useRef<string | null>(null)
  const [text, setText] = useState('')
  const table = useRef<HTMLElement>(null)
  const description = useRef<HTMLTextAreaElement>(null)
  const quantity = useRef<HTMLInputElement>(null)
  /** The focus goes to what was opened from the sheet, and not back to the page. */
  const leadsOn = useRef(false)
  const composer = useRef<HTMLInputElement>(null)
  /** Finds the field that gets the focus once it is drawn. */
  const next = useRef<(() => HTMLElement | null | undefined) | null>(null)
  useLayoutEffect(() => {
    const target = next.current?.()
    next.current = null
    target?.focus()
  })
  const open = lines.find(({ id }) => id === openId)
  const shown = isTaxFree ? 'netto' : display

  const rowOf = (id: string | undefined) =>
    id ? table.current?.querySelector<HTMLElement>(`[data-line="${CSS.escape(id)}"]`) : null
  const openLine = useCallback((id: string) => {
    leadsOn.current = false
    withoutUnit.current = null
    next.current = () => description.current
    setOpenId(id)
  }, [])
  const unitOf = (name = '') => unitInName(name) ?? defaults?.unit ?? 'pcs'
  /** Every way to add a line keeps what was typed for it. */
  const append = (said: Partial<SalesLine>) => {
    const fields = text.trim() ? { description: text.trim(), ...said } : said
    const line = newLine({ ...defaults, unit: unitOf(fields.description), ...fields })
    onEdit?.(addLine(line))
    setText('')
    return line
  }
  /** Adds a line, and leads on to its fields. */
  const add = (said: Partial<SalesLine>) => {
    const line = append(said)
    leadsOn.current = false
    withoutUnit.current = said.unit ? null : line.id
    setNewId(line.id)
    next.current = () => (line.description ? quantity.current : description.current)
    setOpenId(line.id)
  }
  const addTyped = () => text.trim() && add({})
  const keepTyped = () => text.trim() && append({})
  const actions = typeof otherActions === 'function' ? otherActions(add) : otherActions
  /** They open dialogs of the page, and the sheet of a new line gives way to those. */
  const leadsElsewhere = typeof otherActions !== 'function' && !!otherActions
  const remove = (id: string) => {
    const index = lines.findIndex((line) => line.id === id)
    const neighbour = lines[index + 1] ?? lines[index - 1]
    next.current = () => rowOf(neighbour?.id) ?? composer.current
    setOpenId(null)
    onEdit?.(removeLine(id))
  }
  const isNew = open !== undefined && open.id === newId
  /** A new line of which nothing was said goes with its sheet. */
  const closeSheet = () => {
    if (isNew && !open.description?.trim() && !open.unitPrice && !open.part) remove(open.id)
    else setOpenId(null)
    setNewId(null)
  }
  const change = (id: string, patch: Partial<SalesLine>) => {
    if (patch.unit) withoutUnit.current = null
    const isNamed = patch.description !== undefined && withoutUnit.current === id
    onEdit?.(changeLine(id, isNamed ? { ...patch, unit: unitOf(patch.description) } : patch))
  }
  const move = (id: string, by: -1 | 1) => {
    const { activeElement } = document
    next.current = () => rowOf(id) ?? (activeElement as HTMLElement | null)
    onEdit?.(moveLine(id, by))
  }

  const handleRowKey = (event: KeyboardEvent<HTMLElement>) => {
    const id = (event.target as HTMLElement).dataset.line
    const by = event.key === 'ArrowUp' ? -1 : event.key === 'ArrowDown' ? 1 : 0
    if (!id || !onEdit) return
    if (event.key === 'Delete' || event.key === 'Backspace') remove(id)
    else if (by && event.altKey) move(id, by)
    else if (by)
      (rowOf(lines[lines.findIndex((line) => line.id === id) + by]?.id) ?? composer.current)?.focus()
    else return
    event.preventDefault()
  }
  const handleFieldKey = (event: KeyboardEvent<HTMLElement>) => {
    const isField = event.target instanceof HTMLInputElement || event.target instanceof HTMLTextAreaElement
    if (!isField || event.defaultPrevented || isComposing(event)) return
    if (event.key === 'Enter' && !event.shiftKey) {
      const following = fieldAfter(event.target)
      if (following) {
        event.preventDefault()
        following.focus()
        return
      }
      next.current = () => composer.current
    } else if (event.key === 'Escape') next.current = () => rowOf(openId ?? undefined)
    else return
    event.preventDefault()
    event.stopPropagation()
    setOpenId(null)
  }

  /** What is typed first of a new line leads on to its quantity. Whoever comes back there can write several lines. */
  const isToBeNamed = isPhone && isNew && open.id !== namedId
  /** On phones a description can have several lines, and the last field closes the sheet. */
  const handleSheetKey = (event: KeyboardEvent<HTMLElement>) => {
    const { target, key, shiftKey, nativeEvent } = event
    if (key !== 'Enter' || isComposing(nativeEvent)) return
    const isName = isToBeNamed && !shiftKey && target === description.current
    const following = (isName || target instanceof HTMLInputElement) && fieldAfter(target)
    if (!following) return
    event.preventDefault()
    if (isName) setNamedId(open.id)
    following.focus()
  }

  // On large screens the field for a new line offers these suggestions.
  const meant = isPhone && open?.description && !open.unitPrice ? suggest(open.description) : []
  const fields = open && onEdit && (
    <LineFields
      key={open.id}
      line={open}
      currency={currency}
      hasLabels={isPhone}
      isTaxFree={isTaxFree}
      description={description}
      descriptionKey={isToBeNamed ? 'next' : undefined}
      quantity={quantity}
      meant={
        meant.length > 0 && (
          <ul className="meant">
            {meant.map(({ id, name, detail, makeLine }) => (
              <li key={id}>
                <button
                  type="button"
                  onClick={() => {
                    next.current = () => quantity.current
                    change(open.id, { ...makeLine(), id: open.id })
                  }}
                >
                  <span className="grow clip">{name}</span>
                  <span className="muted">{detail}</span>
                </button>
              </li>
            ))}
          </ul>
        )
      }
      more={more?.(open, (patch) => change(open.id, patch))}
      onChange={(patch) => change(open.id, patch)}
      onMove={(by) => move(open.id, by)}
      onRemove={() => remove(open.id)}
    />
  )
  return (
    <section ref={table} className="sales-lines" aria-label={t('invoices.lines.title', 'Lines')}>
      <div className="sales-line head">
        <span />
        <b className="what">
          {isPhone
            ? tPlural('invoices.lines.count', lines.length, { one: '{count} line', other: '{count} lines' })
            : t('invoices.lines.title', 'Lines')}
        </b>
        {isPhone ? (
          onEdit && (
            <Button variant="quiet" icon={Plus} onClick={() => add({})}>
              {t('invoices.lines.add', 'Add')}
            </Button>
          )
        ) : (
          <>
            <span className="figure">{t('invoices.lines.qty', 'Qty')}</span>
            <span>{t('invoices.lines.unit', 'Unit')}</span>
            <span className="figure">
              {t('invoices.lines.netPrice', 'Net price {currency}', {
                currency: currencyUnit(currency),
              })}
            </span>
            <span className="figure">{t('invoices.lines.taxRate', 'VAT %')}</span>
            <span className="figure">
              {shown === 'netto'
                ? t('invoices.lines.net', 'Net {currency}', {
                    currency: currencyUnit(currency),
                  })
                : t('invoices.lines.gross', 'Gross {currency}', {
                    currency: currencyUnit(currency),
                  })}
            </span>
          </>
        )}
      </div>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys of the lines in it */}
      <div onKeyDown={handleRowKey}>
        <LineRows
          lines={lines}
          display={shown}
          isTaxFree={isTaxFree}
          isPhone={isPhone}
          subtotals={subtotals}
          onOpen={onEdit && openLine}
          open={
            open && fields && !isPhone
              ? {
                  id: open.id,
                  row: (
                    <ul key={open.id}>
                      <li>
                        {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys of the fields in it */}
                        <div className="sales-line is-open" onKeyDown={handleFieldKey}>
                          <span />
                          {fields}
                          {!isText(open) && (
                            <b className="figure sum">{formatSum(lineSum(open, shown), locale)}</b>
                          )}
                        </div>
                      </li>
                    </ul>
                  ),
                }
              : null
          }
        />
      </div>
      {onEdit && !isPhone && (
        // biome-ignore lint/a11y/noStaticElementInteractions: hears the field in it
        <div className="sales-line add" onBlur={whenLeft(keepTyped)}>
          <Plus aria-hidden="true" />
          <TypeaheadInput
            bare
            ref={composer}
            className="what"
            value={text}
            placeholder={t('invoices.lines.type', 'Type a line')}
            aria-label={t('invoices.lines.type', 'Type a line')}
            suggestions={text.trim() ? suggest(text) : []}
            onChange={setText}
            onSelect={({ makeLine }) => add(makeLine())}
            onSubmit={addTyped}
            onKeyDown={(event) => {
              if (event.key !== 'ArrowUp' || text) return
              rowOf(lines.at(-1)?.id)?.focus()
              event.preventDefault()
            }}
          />
          <span className="line">
            {text.trim() && (
              <Button icon={CornerDownLeft} onClick={addTyped}>
                {t('invoices.lines.add', 'Add')}
              </Button>
            )}
            {actions}
          </span>
        </div>
      )}
      {isPhone && actions && onEdit && <div className="sales-actions">{actions}</div>}
      {isPhone && fields && (
        <Dialog
          isOpen
          savesAtOnce
          title={open?.description || t('invoices.lines.new', 'New line')}
          summary={
            open && !isText(open) && `${formatSum(lineSum(open, shown), locale)} ${currencyUnit(currency)}`
          }
          returnsFocus={() => !leadsOn.current}
          onClose={closeSheet}
          onSubmit={closeSheet}
          actions={
            <Button type="submit" variant="primary">
              {t('common.done', 'Done')}
            </Button>
          }
        >
          {/* biome-ignore lint/a11y/noStaticElementInteractions: the keys of the fields in it */}
          <div className="sales-sheet" onKeyDown={handleSheetKey}>
            {fields}
          </div>
          {isNew && leadsElsewhere && (
            // biome-ignore lint/a11y/noStaticElementInteractions lint/a11y/useKeyWithClickEvents: hears the buttons in it
            <div
              className="sales-actions"
              onClick={({ target }) => {
                if (!(target as Element).closest('button')) return
                leadsOn.current = true
                closeSheet()
              }}
            >
              {actions}
            </div>
          )}
        </Dialog>
      )}
    </section>
  )
}
