import { Plus } from 'lucide-react'
import { type RefObject, useEffect, useRef } from 'react'
import { categoryDisplayName, type GearSuggestion } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Badge, IconButton, TypeaheadInput } from '@/shared/components'
import { useKeyboardHeight } from '@/shared/hooks/ui/useKeyboardHeight'
import { useOwnButton } from '@/shared/hooks/ui/usePageAction'
import { findCategory } from '../findRows'
import { useGearList, useGearListView, useHolder } from '../gearListView'
import { useGroupInView } from '../useGroupInView'
import { ScanToAddButton } from './ScanToAddButton'
import { useShownSuggestions } from './SuggestionLabel'
import { useAddRow } from './useAddRow'
import { useFirstCategory } from './useFirstCategory'
import './Composer.css'

/** A new row stands at the end of its category; in a long one that may be far below. */
function useNewRowInView(composer: RefObject<HTMLElement | null>, categoryId: string | undefined) {
  const count = useHolder((project) =>
    categoryId ? findCategory(project, categoryId)?.items.length : undefined,
  )
  const isAdding = useRef(false)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the row is there once the category has grown
  useEffect(() => {
    if (!isAdding.current) return
    isAdding.current = false
    const head = document.querySelector(`.gear-list [data-category-id="${CSS.escape(categoryId ?? '')}"]`)
    const end = head?.closest('[role="rowgroup"]')?.getBoundingClientRect().bottom ?? 0
    const hidden = end - (composer.current?.getBoundingClientRect().top ?? end)
    if (hidden > 0) window.scrollBy({ top: hidden })
  }, [count])
  return isAdding
}

/** The row for adding on phones: always within reach of the thumb, it adds to the group in view. */
export function Composer({ onScanRequested }: { onScanRequested: (categoryId: string) => void }) {
  const { t } = useTranslation()
  const { view } = useGearList()
  const inView = useGroupInView()
  const addingTo = useGearListView((state) => state.addingTo)
  const asked = useGearListView((state) => state.addingTo && state.addingAsked)
  const keyboard = useKeyboardHeight()
  // While somebody types, the list may move below; the item still goes where it was meant to.
  const target = useRef(inView)
  if (addingTo) target.current = addingTo
  else if (!keyboard) target.current = inView
  const categoryId = target.current
  const category = useHolder((project) => (categoryId ? findCategory(project, categoryId)?.name : undefined))
  const addCategory = useFirstCategory()
  const isTemporary = useGearListView(({ viewMode }) => viewMode === 'temporary')
  const row = useAddRow(category === undefined ? addCategory : categoryId)
  const suggestions = useShownSuggestions(row.suggestions, row.query, row.listed)
  const nameField = useRef<HTMLInputElement>(null)
  const composer = useRef<HTMLDivElement>(null)
  // Somebody asked for a certain category, such as one that is new.
  useEffect(() => {
    if (asked !== null) nameField.current?.focus()
  }, [asked])
  const isAdding = useNewRowInView(composer, categoryId)
  useOwnButton()
  const add = (suggestion?: GearSuggestion) => {
    isAdding.current = Boolean(suggestion || row.name.trim())
    row.add(suggestion)
  }
  // A dated card needs its days first.
  if (category === undefined && isTemporary) return null
  const label =
    category === undefined
      ? t('gearList.addItem', 'Add item')
      : t('gearList.add.to', 'Add to {category}', { category: categoryDisplayName(t, category) })
  return (
    // The margin lets the end of the list scroll out from under the keyboard.
    <div
      ref={composer}
      className="composer"
      data-tour="gear-add"
      style={keyboard ? { bottom: keyboard, marginBottom: keyboard } : undefined}
    >
      <span className="field">
        <span className="step">
          <input
            inputMode="decimal"
            aria-label={t('items.quantity', 'Quantity')}
            style={{ width: `${Math.min(6, Math.max(1, row.quantity.length))}ch` }}
            value={row.quantity}
            onFocus={(event) => event.target.select()}
            onChange={(event) => row.setQuantity(event.target.value)}
          />
          <i>×</i>
        </span>
        <TypeaheadInput
          ref={nameField}
          bare
          enterKeyHint="done"
          aria-label={label}
          placeholder={label}
          value={row.text}
          onChange={row.setText}
          suggestions={suggestions}
          onSelect={({ suggestion }) => add(suggestion)}
          isFirstMeant={row.meant !== undefined}
          asTyped={row.asTyped}
          asTypedDetail={row.listedAsTyped && <Badge tone="warning">{row.listedAsTyped}</Badge>}
          onSubmit={(text, isAsTyped) => {
            isAdding.current = Boolean(text.trim())
            row.submit(text, isAsTyped)
          }}
          onFocusCapture={row.prepare}
          onBlur={() => view.setState({ addingTo: null })}
        />
      </span>
      {categoryId && <ScanToAddButton categoryId={categoryId} onScanRequested={onScanRequested} t={t} />}
      <IconButton
        icon={Plus}
        variant="primary"
        label={t('gearList.addItem', 'Add item')}
        // The keyboard stays open for the next one.
        onMouseDown={(event) => event.preventDefault()}
        onClick={() => (row.name.trim() ? add(row.meant) : nameField.current?.focus())}
      />
    </div>
  )
}
