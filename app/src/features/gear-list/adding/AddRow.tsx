/*
 * Renders the line for adding at the end of a category: a name field with suggestions, a quantity
 * and a button that cycles through the cameras. The draft lives in useAddRow, while the view
 * store's addingTo says which category is active, so focusing the name field of one line takes the
 * active state from another. Keys pass through a capturing handler on the wrapper before the
 * fields see them, and what it remembers decides how a chosen suggestion is used.
 */
import { type KeyboardEvent, useEffect, useLayoutEffect, useRef } from 'react'
import { listCameraPackageLetters } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { Badge, Tape, TypeaheadInput } from '@/shared/components'
import { isComposing } from '@/shared/utils/isComposing'
import { formatQuantity, readQuantity } from '@/shared/utils/quantity'
import { useGearList, useGearListView, useHolder } from '../gearListView'
import { type ShownSuggestion, useShownSuggestions } from './SuggestionLabel'
import { useAddRow } from './useAddRow'
import './AddRow.css'

/** Stands at the end of a group and stays open, so that one item follows the other. */
export function AddRow({ categoryId, categoryName }: { categoryId: string; categoryName: string }) {
  const { t } = useTranslation()
  const { view } = useGearList()
  const isActive = useGearListView(({ addingTo }) => addingTo === categoryId)
  // False while another category is active, otherwise the value of addingAsked itself, so a
  // changed value runs the focus effect again even in a line that is already active.
  const asked = useGearListView(({ addingTo, addingAsked }) => addingTo === categoryId && addingAsked)
  const row = useAddRow(categoryId)
  const suggestions = useShownSuggestions(row.suggestions, row.query, row.listed)
  const project = useHolder((project) => project)
  // Without a project there are no cameras, which disables the camera button.
  const cameras = project ? listCameraPackageLetters(project) : []
  const camera = cameras.find(({ label }) => label === row.camera)
  const nameField = useRef<HTMLInputElement>(null)
  // The select callback gets a suggestion but no key, so the last key is kept here. A ref is
  // enough, as nothing rendered depends on it. A press of the pointer clears it; otherwise a click
  // after an earlier Tab would be taken for a Tab.
  const lastKey = useRef('')

  useEffect(() => {
    // Compared with false strictly, so other falsy values still move the focus.
    if (asked !== false) nameField.current?.focus()
  }, [asked])

  // Suggestions stand below the line, which moves up where they have no room.
  const line = useRef<HTMLDivElement>(null)
  const hasSuggestions = suggestions.length > 0
  // A layout effect runs before the browser paints, so the line isn't seen in its old place first.
  useLayoutEffect(() => {
    if (isActive && hasSuggestions) line.current?.scrollIntoView({ block: 'nearest' })
  }, [isActive, hasSuggestions])

  const close = () => view.setState({ addingTo: null })
  // Runs in the capture phase: lastKey is set before the name field can report a selection, and
  // aria-expanded is read before the field itself reacts to Escape.
  const handleKey = (event: KeyboardEvent) => {
    // Keys pressed while an input method is composing belong to that method, so they neither close
    // the line nor count as the last key.
    if (isComposing(event)) return
    lastKey.current = event.key
    // An open panel of suggestions closes first.
    const isPanelOpen = nameField.current?.getAttribute('aria-expanded') === 'true'
    if (event.key === 'Escape' && !isPanelOpen) {
      event.preventDefault()
      event.stopPropagation()
      // Gathered before close(), which changes the state that this line is rendered from. The
      // focus then goes to the last row that stands before the line in the document: with rows A
      // and B above it and C below, B gets it. Without a row above, nothing is focused.
      const rows = [...document.querySelectorAll<HTMLElement>('.gear-list [data-row-id]')]
      const above = event.currentTarget
      close()
      rows
        .findLast((other) => other.compareDocumentPosition(above) & Node.DOCUMENT_POSITION_FOLLOWING)
        ?.focus()
    }
  }
  const handleSelect = (suggestion: ShownSuggestion) => {
    // Tab takes the name and goes on to the quantity.
    if (lastKey.current === 'Tab') row.take(suggestion.suggestion)
    else row.add(suggestion.suggestion)
  }
  // Called without a suggestion, so the draft is added as it stands, and the focus returns to the
  // name for the next item.
  const addAndGoOn = () => {
    row.add()
    nameField.current?.focus()
  }
  // Having no camera gives place -1, so the next is index 0; past the last one the lookup is
  // undefined, which means no camera again. With cameras A and B the presses go none, A, B, none.
  const nextCamera = () => {
    const place = cameras.findIndex(({ label }) => label === row.camera)
    row.setCamera(cameras[place + 1]?.label)
  }

  return (
    <div
      ref={line}
      className="gear-add"
      data-tour="gear-add"
      data-active={isActive || undefined}
      onKeyDownCapture={handleKey}
      // Presses in the panel of suggestions arrive here too.
      onPointerDown={() => {
        lastKey.current = ''
      }}
    >
      <TypeaheadInput
        ref={nameField}
        bare
        className="name"
        aria-label={t('gearList.add.to', 'Add to {category}', { category: categoryName })}
        placeholder={t('gearList.add.to', 'Add to {category}', { category: categoryName })}
        value={row.text}
        onChange={row.setText}
        suggestions={suggestions}
        onSelect={handleSelect}
        isFirstMeant={row.meant !== undefined}
        asTyped={row.asTyped}
        asTypedDetail={row.listedAsTyped && <Badge tone="warning">{row.listedAsTyped}</Badge>}
        onSubmit={row.submit}
        onFocus={() => {
          // Reaching the field by pointer or Tab marks the category as active too, without
          // startAdding.
          view.setState({ addingTo: categoryId })
          row.prepare()
        }}
      />
      <span className="q">
        <input
          className="edit"
          inputMode="decimal"
          aria-label={t('items.quantity', 'Quantity')}
          style={{ minWidth: `calc(${row.quantity.length}ch + 2px)` }}
          value={row.quantity}
          onChange={(event) => row.setQuantity(event.target.value)}
          onFocus={(event) => event.target.select()}
          onKeyDown={(event) => {
            // Other keys give undefined and return before preventDefault, so typing works as
            // usual. From 3, ArrowUp gives 4; from 1, ArrowDown gives max(1, 0) = 1; text that
            // can't be read counts as 1, so ArrowUp gives 2.
            const step = { ArrowUp: 1, ArrowDown: -1 }[event.key]
            if (event.key === 'Enter') addAndGoOn()
            else if (step)
              row.setQuantity(formatQuantity(Math.max(1, (readQuantity(row.quantity) ?? 1) + step)))
            else return
            event.preventDefault()
          }}
        />
        <i>×</i>
      </span>
      <button
        type="button"
        className="cams"
        disabled={!cameras.length}
        aria-label={
          camera
            ? t('gearList.add.forCamera', 'For {camera}; press for the next camera', { camera: camera.name })
            : t('gearList.add.noCamera', 'For no camera; press for the next camera')
        }
        onClick={nextCamera}
        // Space goes to the next camera; Enter adds, as in the fields.
        onKeyDown={(event) => {
          if (event.key !== 'Enter') return
          // Without this, Enter would also click the button and move on to the next camera.
          event.preventDefault()
          addAndGoOn()
        }}
      >
        <Tape camera={camera?.index ?? null} letter={camera?.letter} decorative />
      </button>
      <span className="muted hint" aria-hidden="true">
        <kbd>Tab</kbd> {t('gearList.add.quantityKey', 'quantity')} <kbd>↵</kbd>{' '}
        {t('gearList.add.addKey', 'add')}
      </span>
    </div>
  )
}
