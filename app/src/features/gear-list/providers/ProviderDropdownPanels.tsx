import { ChevronLeft, Minus, Plus, Search } from 'lucide-react'
import { type ReactNode, type RefObject, useMemo, useRef } from 'react'
import type { Translate } from '@/i18n'
import { NumberInput } from '@/shared/components'
import { sayTooMany } from '@/shared/components/sayTooMany'
import { isComposing } from '@/shared/utils/isComposing'
import { mostOfRow, unitsOfRow } from '@/shared/utils/mostOfRow'
import { createMultiTermMatcher } from '@/shared/utils/searchUtils'
import './ProviderDropdownPanels.css'

interface ProviderPanelHeaderProps {
  onBack: () => void
  title: ReactNode
  t: Translate
}

/** Stays at the top of a sub-panel and leads back. */
export function ProviderPanelHeader({ onBack, title, t }: ProviderPanelHeaderProps) {
  return (
    <div className="panel-head">
      <button
        type="button"
        className="ui-button quiet icon sm"
        aria-label={t('provider.close', 'Close menu')}
        onClick={onBack}
      >
        <ChevronLeft />
      </button>
      <b className="grow clip">{title}</b>
    </div>
  )
}

interface ProviderPanelSearchProps {
  value: string
  onChange: (text: string) => void
  placeholder: string
}

export function ProviderPanelSearch({ value, onChange, placeholder }: ProviderPanelSearchProps) {
  return (
    <span className="ui-field search">
      <Search />
      <input
        type="text"
        // biome-ignore lint/a11y/noAutofocus: the panel opens for this field
        autoFocus
        autoComplete="off"
        aria-label={placeholder}
        placeholder={placeholder}
        value={value}
        onChange={(event) => onChange(event.target.value)}
        // The best entry, or the way to name a new one.
        onKeyDown={(event) => {
          if (event.key !== 'Enter' || isComposing(event)) return
          event.preventDefault()
          if (value.trim())
            event.currentTarget.closest('.ui-menu')?.querySelector<HTMLElement>('.opt')?.click()
        }}
      />
    </span>
  )
}

interface ProviderQuantityStepperProps {
  value: unknown
  onChange: (quantity: number) => void
  t: Translate
}

/** How many units come from one provider. Its clicks stay with it: they must not open the row beneath. */
export function ProviderQuantityStepper({ value, onChange, t }: ProviderQuantityStepperProps) {
  const quantity = unitsOfRow(value)
  const before = useRef(quantity)
  const handleTyped = (typed: string) => {
    if (Number(typed) <= mostOfRow) return onChange(unitsOfRow(typed))
    // Each digit counts as it is typed: the first four of a bar code are the share by now.
    onChange(before.current)
    sayTooMany(t)
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only keeps the clicks of its buttons
    // biome-ignore lint/a11y/useKeyWithClickEvents: as above
    <span className="ui-field ui-stepper" onClick={(event) => event.stopPropagation()}>
      <button
        type="button"
        data-edits
        aria-label={t('provider.quantityDecrement', 'Decrease quantity')}
        disabled={quantity <= 1}
        onClick={() => onChange(Math.max(1, quantity - 1))}
      >
        <Minus />
      </button>
      <NumberInput
        min={1}
        aria-label={t('provider.quantity', 'Quantity')}
        value={quantity}
        onFocus={(event) => {
          before.current = quantity
          event.target.select()
        }}
        onChange={(event) => handleTyped(event.target.value)}
      />
      <button
        type="button"
        data-edits
        aria-label={t('provider.quantityIncrement', 'Increase quantity')}
        disabled={quantity >= mostOfRow}
        onClick={() => onChange(quantity + 1)}
      >
        <Plus />
      </button>
    </span>
  )
}

interface NamedEntry {
  id?: string
  name?: string
}

/** What all panels of one menu have in common. */
export interface ProviderPanelProps {
  dropdownRef?: RefObject<HTMLDivElement | null>
  dropdownPosition?: { top?: number; left?: number } | null
  t: Translate
  searchQuery: string
  setSearchQuery: (query: string) => void
  handleBackToMain: () => void
}

interface SearchableProviderPanelProps<Entry extends NamedEntry> extends ProviderPanelProps {
  items: readonly Entry[]
  onSelect: (entry: Entry) => void
  title: ReactNode
  placeholder: string
  renderItem?: (entry: Entry) => ReactNode
  /** Stands below the entries, such as the way to name a new one. */
  footer?: ReactNode
}

/** A floating list of the providers of one kind. */
export function SearchableProviderPanel<Entry extends NamedEntry>({
  dropdownRef,
  dropdownPosition,
  t,
  searchQuery,
  setSearchQuery,
  handleBackToMain,
  items,
  onSelect,
  title,
  placeholder,
  renderItem,
  footer,
}: SearchableProviderPanelProps<Entry>) {
  const matches = useMemo(() => createMultiTermMatcher(searchQuery), [searchQuery])
  const shown = matches ? items.filter(({ name }) => matches([name])) : items
  return (
    <div
      ref={dropdownRef}
      className="ui-menu provider-menu"
      style={{ top: dropdownPosition?.top ?? 0, left: dropdownPosition?.left ?? 0, maxHeight: 260 }}
    >
      <ProviderPanelHeader onBack={handleBackToMain} title={title} t={t} />
      <ProviderPanelSearch value={searchQuery} onChange={setSearchQuery} placeholder={placeholder} />
      {shown.map((entry, index) => (
        <button key={entry.id ?? index} type="button" className="opt" onClick={() => onSelect(entry)}>
          {renderItem ? renderItem(entry) : entry.name}
        </button>
      ))}
      {shown.length === 0 && !footer && (
        <p className="muted empty">{t('provider.noResults', 'No results found')}</p>
      )}
      {footer}
    </div>
  )
}
