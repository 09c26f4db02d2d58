import './PickerDialog.css'
import { type KeyboardEvent, type ReactNode, useId, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '../Button'
import { Dialog } from '../Dialog'
import { Segmented } from '../Segmented'
import { SearchField } from '../TextField'
import { PickerList, type PickerListHandle, type PickerRow } from './PickerList'
import type { Picked } from './usePicked'

interface PickerDialogProps<Entry extends { id: string; name: string }, Filter extends string> {
  title: string
  /** The word on the button that takes what was chosen; "Add" without one. */
  confirmText?: string
  /** Text of the search field, which says what it searches. */
  searchLabel: string
  listLabel: string
  /** Only one entry is wanted, and taken with the first press. */
  single?: boolean
  picked: Picked<Entry, Filter>
  /** Filters beside "All". For chosen entries there is always one. */
  filters: readonly { value: Filter; label: string }[]
  rows: readonly PickerRow<Entry>[]
  /** Names the header of a section. */
  sectionName: (slug: string) => string
  /** What a row shows between its check box and its quantity. */
  children: (entry: Entry) => ReactNode
  /** The most units that can be taken; 1 hides the quantity, 0 switches the row off. */
  limitOf?: (entry: Entry) => number
  /** Stands in place of rows where there are none. */
  empty: ReactNode
  onPick: (chosen: readonly { entry: Entry; quantity: number }[]) => void
  onClose: () => void
}

/** Chooses several things with their quantities, by keys alone too. Open as long as it is mounted. */
export function PickerDialog<Entry extends { id: string; name: string }, Filter extends string>({
  title,
  confirmText,
  searchLabel,
  listLabel,
  single = false,
  picked,
  filters,
  rows,
  sectionName,
  children,
  limitOf = () => 999,
  empty,
  onPick,
  onClose,
}: PickerDialogProps<Entry, Filter>) {
  const { t, tPlural } = useTranslation()
  const listId = useId()
  const search = useRef<HTMLInputElement>(null)
  const list = useRef<PickerListHandle>(null)
  const [activeRow, setActiveRow] = useState<string | undefined>()
  const { chosen, filter } = picked
  const units = [...chosen.values()].reduce((sum, { quantity }) => sum + quantity, 0)

  const choose = (entry: Entry) => {
    if (!limitOf(entry)) return
    if (single) onPick([{ entry, quantity: 1 }])
    else picked.toggle(entry)
  }
  const confirm = () => {
    if (units > 0) onPick([...chosen.values()])
  }
  const handleSearchKey = (event: KeyboardEvent<HTMLInputElement>) => {
    list.current?.handleKey(event)
    // The next name replaces this one.
    if (event.key === 'Enter' && event.defaultPrevented) event.currentTarget.select()
  }
  const handleConfirmKey = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return
    event.preventDefault()
    confirm()
  }
  return (
    <Dialog
      isOpen
      onClose={onClose}
      title={title}
      width={760}
      className="ui-picker"
      initialFocus={search}
      summary={
        units > 0 ? (
          <Button variant="link" onClick={() => picked.setFilter('chosen')}>
            {tPlural('devicePicker.summary', units, {
              one: '{count} unit chosen',
              other: '{count} units chosen',
            })}
          </Button>
        ) : (
          !single && (
            <span className="desk">
              <kbd>↵</kbd> {t('devicePicker.chooseKey', 'choose')} <kbd>Ctrl ↵</kbd>{' '}
              {t('devicePicker.addKey', 'add')}
            </span>
          )
        )
      }
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          {!single && (
            <Button variant="primary" disabled={units === 0} onClick={confirm}>
              {confirmText ?? t('devicePicker.add', 'Add')}
            </Button>
          )}
        </>
      }
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: a shortcut for the button below */}
      <div className="contents" onKeyDown={handleConfirmKey}>
        <SearchField
          ref={search}
          role="combobox"
          aria-expanded="true"
          aria-haspopup="grid"
          aria-controls={listId}
          aria-activedescendant={activeRow}
          label={searchLabel}
          value={picked.query}
          onChange={picked.setQuery}
          onKeyDown={handleSearchKey}
        />
        <Segmented
          pills
          className="filters"
          label={t('devicePicker.filter', 'Show')}
          value={filter}
          onChange={picked.setFilter}
          segments={[
            ...(filter === 'chosen'
              ? [{ value: 'chosen' as const, label: t('devicePicker.chosen', 'Chosen'), count: chosen.size }]
              : []),
            { value: 'all' as const, label: t('devicePicker.all', 'All') },
            ...filters,
          ]}
        />
        <PickerList
          ref={list}
          id={listId}
          label={listLabel}
          rows={rows}
          startsAgainWith={`${filter} ${picked.query}`}
          sectionName={sectionName}
          single={single}
          quantityOf={({ id }) => chosen.get(id)?.quantity}
          limitOf={limitOf}
          onQuantity={picked.setQuantity}
          onChoose={choose}
          onActiveChange={setActiveRow}
        >
          {children}
        </PickerList>
        {rows.length === 0 && (
          <p className="none secondary" role="status">
            {empty}
          </p>
        )}
      </div>
    </Dialog>
  )
}
