/*
 * Shows quantity, name and details of one row as inputs and writes each change to the project as
 * it is typed. The item at the start of editing is kept, so that Escape, an emptied name or a too
 * large quantity can bring it back. Leaving the row by Enter, Tab, an arrow or a click ends in
 * `finish`, which settles the name once. The view's `editing` state decides which row shows these
 * fields, so moving on means writing that state.
 */
import { type FocusEvent, type KeyboardEvent, useRef, useState } from 'react'
import { detailsOf, withNameOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { sayTooMany } from '@/shared/components/sayTooMany'
import { isComposing } from '@/shared/utils/isComposing'
import { mostOfRow } from '@/shared/utils/mostOfRow'
import { formatQuantity, readQuantity } from '@/shared/utils/quantity'
import type { GearItem } from '@/types'
import { type EditedField, useGearList } from '../gearListView'
import { focusRow, neighbourOf } from './rowFocus'
import './RowFields.css'

interface RowFieldsProps {
  item: GearItem
  /** The field that gets the focus. */
  field: EditedField
  /** What was typed on the row to open it; it replaces the value. */
  text?: string
}

/**
 * The order on screen, which Tab follows; Escape takes back all three.
 */
const order: readonly EditedField[] = ['quantity', 'name', 'details']

/** The fields of a row that is being edited. What is typed counts at once; Escape brings back what was there. */
export function RowFields({ item, field, text }: RowFieldsProps) {
  const { t } = useTranslation()
  const { view, actions } = useGearList()
  // The ref keeps the item of the first render. Later renders bring items that already hold what
  // was typed, so they cannot serve for going back.
  const before = useRef(item)
  const isDone = useRef(false)
  // The typed text is kept beside the quantity it stood for. Once the row has another quantity,
  // the two no longer match and the text gives way to the row's own value.
  const [typed, setTyped] = useState({ text, quantity: item.quantity })
  // What was undone since, or came from another device, counts more.
  const shown = typed.quantity === item.quantity ? typed.text : undefined

  const change = (name: EditedField, value: string) => actions.updateGearItemField(item.id, name, value)
  const changeQuantity = (value: string) => {
    // Anything but digits, points and commas is dropped: '12x' becomes '12'.
    const digits = value.replace(/[^\d.,]/g, '')
    const number = readQuantity(digits) ?? 0
    if (number > mostOfRow) {
      // Each digit counts as it is typed: the first four of a bar code are on the row by now.
      restore(['quantity'], 'quantity')
      // Paired with the old quantity, which the row has again after `restore`. So the long number
      // stays visible in the field while the row keeps its former count.
      setTyped({ text: digits, quantity: before.current.quantity })
      return sayTooMany(t)
    }
    // An emptied field or a zero writes nothing. Pairing the text with the present quantity lets
    // the field stay empty until a usable number follows.
    setTyped({ text: digits, quantity: number >= 1 ? number : item.quantity })
    if (number >= 1) change('quantity', String(number))
  }
  // A field opened without typing selects its value, to be overwritten. One opened by a figure on
  // the row, say '3', takes that as its first input and leaves it unselected, so that the next
  // figure is added behind it.
  const handleFirstFocus = (event: FocusEvent<HTMLInputElement>) => {
    if (text === undefined) event.target.select()
    else changeQuantity(text)
  }
  const restore = (fields: readonly EditedField[], historyKey?: string) => {
    const { current: old } = before
    // Nothing to take back means no write.
    const isAsBefore = withNameOf(item, old) === item && fields.every((name) => item[name] === old[name])
    if (isAsBefore) return
    // Works on the item as it is at the time of the write and replaces just the named fields;
    // changes to others stay. Provider shares go back together with the quantity, since they would
    // not add up otherwise.
    const takeBack = (current: GearItem) => ({
      ...(fields.includes('name') ? withNameOf(current, old) : current),
      ...Object.fromEntries(fields.map((name) => [name, old[name]])),
      ...(fields.includes('quantity') && { providerAssignments: old.providerAssignments }),
    })
    actions.changeItems([item.id], takeBack, historyKey)
  }
  /** Once only: taking the focus away also ends the editing. */
  const finish = (isKept = true) => {
    if (isDone.current) return
    // Set before anything else happens: after Escape, `focusRow` blurs the input, and that second
    // call would otherwise keep the edit just thrown away.
    isDone.current = true
    // Spaces at the ends do not count. An empty name, or 'Tape ' where 'Tape' was before, brings
    // the old name back; ' Cable ' is written as 'Cable'.
    const name = item.name.trim()
    if (!isKept) restore(order)
    else if (!name || name === before.current.name.trim()) restore(['name'])
    else {
      if (name !== item.name) change('name', name)
      actions.updateGearItemField(item.id, '_commitName', name)
    }
  }
  const handleBlur = (event: FocusEvent<HTMLInputElement>) => {
    const row = event.target.closest('[data-row-id]')
    const goesTo = event.relatedTarget
    // Going from one field to another in the same row goes on editing. The row element itself
    // counts as leaving, which is how Enter ends the editing.
    if (goesTo instanceof Node && goesTo !== row && row?.contains(goesTo)) return
    finish()
    // By now another row may be the edited one, set by `leaveTo`; its state must not be cleared.
    view.setState(({ editing }) => (editing?.itemId === item.id ? { editing: null } : {}))
  }
  const leaveTo = (row: HTMLElement | null, name: EditedField) => {
    const itemId = row?.dataset.rowId
    if (!itemId) return
    finish()
    view.setState({ editing: { itemId, field: name } })
  }
  const handleKey = (event: KeyboardEvent<HTMLInputElement>, name: EditedField) => {
    // While an input method composes text, Enter, Escape and the arrows belong to it.
    if (isComposing(event)) return
    const row = event.currentTarget.closest<HTMLElement>('[data-row-id]')
    if (!row) return
    if (event.key === 'Enter') {
      event.preventDefault()
      // No call of `finish` is needed: the focus goes to the row, and the blur does the rest.
      focusRow(row)
    } else if (event.key === 'Escape') {
      event.preventDefault()
      event.stopPropagation()
      finish(false)
      focusRow(row)
    } else if (event.key === 'ArrowDown' || event.key === 'ArrowUp') {
      event.preventDefault()
      leaveTo(neighbourOf(row, event.key === 'ArrowDown' ? 1 : -1), name)
    } else if (event.key === 'Tab') {
      // Past the last field the next row opens: whoever counts through a list never leaves the keyboard.
      const next = order[order.indexOf(name) + (event.shiftKey ? -1 : 1)]
      // Between two fields the browser moves the focus itself. Shift+Tab on the quantity gives
      // index -1 and Tab on the details index 3, both undefined, and the code below takes over.
      if (next) return
      const neighbour = neighbourOf(row, event.shiftKey ? -1 : 1)
      // At either end of the list Tab keeps its usual meaning and leads out.
      if (!neighbour) return
      event.preventDefault()
      leaveTo(neighbour, event.shiftKey ? 'details' : 'quantity')
    }
  }
  // `??` and not `||`: an empty text is what was typed and has to stay empty.
  const quantity = shown ?? formatQuantity(item.quantity)
  const common = (name: EditedField) => ({
    autoFocus: name === field,
    autoComplete: 'off',
    onFocus:
      name === field ? handleFirstFocus : (event: FocusEvent<HTMLInputElement>) => event.target.select(),
    onBlur: handleBlur,
    onKeyDown: (event: KeyboardEvent<HTMLInputElement>) => handleKey(event, name),
  })
  return (
    <>
      <input
        {...common('quantity')}
        className="qty edit"
        inputMode="decimal"
        aria-label={t('items.quantity', 'Quantity')}
        style={{ minWidth: `${quantity.length}ch` }}
        value={quantity}
        onChange={(event) => changeQuantity(event.target.value)}
      />
      <span className="main">
        <input
          {...common('name')}
          className="name edit"
          aria-label={t('items.name', 'Item name')}
          value={item.name}
          onChange={(event) => change('name', event.target.value)}
        />
        <input
          {...common('details')}
          className="det edit"
          aria-label={t('items.details', 'Details')}
          placeholder={t('items.details', 'Details')}
          value={detailsOf(t, item)}
          onChange={(event) => change('details', event.target.value)}
        />
      </span>
    </>
  )
}
