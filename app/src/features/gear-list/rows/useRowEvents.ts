import { type KeyboardEvent, type MouseEvent, use, useEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { isRowLocked } from '@/shared/hooks/collab/useRowVisits'
import { useLongPress } from '@/shared/hooks/ui/useLongPress'
import { pressKey } from '@/shared/utils/holdTyping'
import { isModifier, scannerGap, watchForScans } from '@/shared/utils/scannerKeys'
import type { GearGroup } from '../gearGroups'
import { type EditedField, type RowMenuKind, startAdding, toggled, useGearList } from '../gearListView'
import { openItemComments } from './commentCounts'
import { focusHeaderOf, focusRow, neighbourOf } from './rowFocus'

const menuKinds: readonly string[] = ['row', 'status', 'cameras', 'provider'] satisfies RowMenuKind[]
const inSheet: readonly string[] = ['cameras', 'provider'] satisfies RowMenuKind[]
const fields: readonly string[] = ['quantity', 'name', 'details'] satisfies EditedField[]

/** How long a first press of Delete waits for the second one. */
const armedTime = 3000

/** Keys that lead through the list and show a row, for those who may only read it. */
const readingKeys: readonly string[] = ['ArrowRight', 'ArrowLeft', 'ContextMenu', 'F10']

/** A letter or figure on a row, whose action waits until it is clear that no bar code begins with it. */
type HeldKey = { text: string; act: () => void; timer: ReturnType<typeof setTimeout> }

/** What time tracking writes is changed in the row itself, and nowhere else. */
const isTracked = (row: Element | null) => !!row?.querySelector('.tracked-row')

const isCoarse = () => window.matchMedia('(pointer: coarse)').matches

/** The rows on which a person can act, in the order of the screen. */
export const itemIdsOf = (groups: readonly GearGroup[]): string[] =>
  groups.flatMap(({ rows }) =>
    rows.flatMap((line) => {
      if (line.kind === 'item') return [line.id]
      if (line.kind === 'set') return line.itemIds
      return []
    }),
  )

/** One set of listeners for all rows: what a press on a part of a row, or a key on the row itself, does. */
export function useRowEvents(groups: readonly GearGroup[]) {
  const { holder, view, actions } = useGearList()
  const isReadOnly = use(ReadOnly)
  const anchorId = useRef<string | null>(null)
  const lastKey = useRef({ key: '', time: 0 })
  const [isScanned] = useState(watchForScans)
  const held = useRef<HeldKey | null>(null)
  const armedTimer = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(armedTimer.current), [])

  const categoryOf = (itemId: string) =>
    groups
      .flatMap(({ rows }) => rows)
      .find((line) => line.id === itemId || (line.kind === 'set' && line.itemIds.includes(itemId)))
      ?.categoryId

  const select = (itemId: string, isRange: boolean) => {
    if (isReadOnly) return // What can be done with several rows changes them.
    const ids = itemIdsOf(groups)
    const from = ids.indexOf(anchorId.current ?? '')
    const to = ids.indexOf(itemId)
    view.setState(({ selected }) => {
      if (!isRange || from < 0) return { selected: toggled(selected, itemId) }
      return { selected: new Set([...selected, ...ids.slice(Math.min(from, to), Math.max(from, to) + 1)]) }
    })
    if (!isRange) anchorId.current = itemId
  }

  const remove = (itemId: string, row: HTMLElement) => {
    const { armedId, selected } = view.getState()
    clearTimeout(armedTimer.current)
    if (armedId !== itemId) {
      view.setState({ armedId: itemId })
      armedTimer.current = setTimeout(() => view.setState({ armedId: null }), armedTime)
      return
    }
    const ids = selected.has(itemId) ? [...selected] : [itemId]
    const next = neighbourOf(row, 1) ?? neighbourOf(row, -1)
    actions.remove(ids)
    focusRow(next)
  }

  const duplicate = (itemId: string) => {
    const { selected } = view.getState()
    actions.duplicate(selected.has(itemId) ? [...selected] : [itemId])
  }

  const handleClick = (event: MouseEvent<HTMLElement>) => {
    const target = event.target as HTMLElement
    const itemId = target.closest<HTMLElement>('[data-row-id]')?.dataset.rowId
    const part = target.closest<HTMLElement>('[data-part]')
    if (!itemId || !categoryOf(itemId) || target.closest('input')) return
    const row = target.closest<HTMLElement>('[data-row-id]')
    const kind = part?.dataset.part ?? ''
    if (kind === 'comments') return void openItemComments(holder, itemId)
    if (isRowLocked(row) || isTracked(row)) return
    if (isReadOnly && kind !== 'row') return view.setState({ dialogIds: [itemId] })
    const { selected } = view.getState()
    if (kind === 'select' || event.shiftKey || event.metaKey || event.ctrlKey) select(itemId, event.shiftKey)
    else if (isCoarse() && selected.size) select(itemId, false)
    // Under a thumb the row is one target: cameras and providers are in its sheet.
    else if (part && menuKinds.includes(kind) && !(isCoarse() && inSheet.includes(kind)))
      view.setState({ menu: { kind: kind as RowMenuKind, itemIds: [itemId], anchor: part } })
    else if (isCoarse()) view.setState({ dialogIds: [itemId] })
    else if (fields.includes(kind)) view.setState({ editing: { itemId, field: kind as EditedField } })
  }

  const longPress = useLongPress((target) => {
    const itemId = target.closest<HTMLElement>('[data-row-id]')?.dataset.rowId
    if (itemId && categoryOf(itemId) && !target.closest('input, .grip')) select(itemId, false)
  })

  const openMenu = (itemId: string, row: HTMLElement) =>
    view.setState({
      menu: { kind: 'row', itemIds: [itemId], anchor: row.querySelector<HTMLElement>('.more') ?? row },
    })

  const handleContextMenu = (event: MouseEvent<HTMLElement>) => {
    const row = (event.target as HTMLElement).closest<HTMLElement>('[data-row-id]')
    const itemId = row?.dataset.rowId
    if (!itemId || !categoryOf(itemId) || (event.target as HTMLElement).closest('input')) return
    event.preventDefault()
    if (isRowLocked(row) || isTracked(row)) return
    // A long press on a touch screen comes as this event too; there it begins a selection.
    if (isCoarse()) {
      if (longPress.take()) select(itemId, false)
    } else openMenu(itemId, row)
  }

  const takeHeld = () => {
    const { current } = held
    clearTimeout(current?.timer)
    held.current = null
    return current
  }

  const hold = (event: KeyboardEvent, text: string, act: () => void) => {
    // The page goes on hearing the key: it has to know a scanner, too.
    event.preventDefault()
    held.current = { text, act, timer: setTimeout(() => takeHeld()?.act(), scannerGap) }
    return false
  }

  const holdQuantity = (event: KeyboardEvent, itemId: string, text: string) =>
    hold(event, text, () => view.setState({ editing: { itemId, field: 'quantity', text } }))

  /** Types on into the field that a key before has opened. Answers whether this one is done with, or null without such a field. */
  const typeOn = ({ key, shiftKey }: KeyboardEvent, row: HTMLElement): boolean | null => {
    const before = takeHeld()
    if (!before) return null
    // On a busy device the next key comes before the time is up, and belongs to the field that the first one opens.
    flushSync(before.act)
    const { activeElement: field } = document
    if (field === row) return null
    // Text and Tab find the field by themselves; Enter was meant for the row.
    if (!field || key.length === 1 || key === 'Tab') return false
    pressKey(field, key, shiftKey)
    return true
  }

  const moveItem = (itemId: string, by: 1 | -1) => {
    const categoryIds = groups.flatMap((group) => group.categoryIds)
    actions.step(itemId, by, categoryIds)
    requestAnimationFrame(() => {
      const moved = document.querySelector<HTMLElement>(`[data-row-id="${CSS.escape(itemId)}"]`)
      // An item without a row was moved into a folded category.
      if (moved) focusRow(moved)
      else view.setState({ wantedItemId: itemId })
    })
  }

  const moveFocus = (row: HTMLElement, itemId: string, by: 1 | -1, isSelecting: boolean) => {
    const next = neighbourOf(row, by)
    if (next && isSelecting) {
      if (!anchorId.current) select(itemId, false)
      if (next.dataset.rowId) select(next.dataset.rowId, true)
    }
    focusRow(next)
  }

  const runWithControl = (letter: string, itemId: string): boolean => {
    if (letter === 'a') view.setState({ selected: new Set(itemIdsOf(groups)) })
    else if (letter === 'd') duplicate(itemId)
    else return false
    return true
  }

  const runNamedKey = (event: KeyboardEvent, row: HTMLElement, itemId: string): boolean => {
    const { key, shiftKey } = event
    const edit = (field: EditedField) => view.setState({ editing: { itemId, field } })
    if (key === 'Enter') edit('quantity')
    else if (key === 'F2') edit('name')
    else if (key === ' ') select(itemId, shiftKey)
    else if (key === 'Delete' || key === 'Backspace') remove(itemId, row)
    else if (key === 'ArrowRight') view.setState({ dialogIds: [itemId] })
    else if (key === 'ArrowLeft') focusHeaderOf(row)
    else if (key === 'ContextMenu' || (key === 'F10' && shiftKey)) openMenu(itemId, row)
    else if (key === 'Escape' && view.getState().armedId) view.setState({ armedId: null })
    else return false
    return true
  }

  /** Answers whether the key meant something here. */
  const runKey = (event: KeyboardEvent<HTMLElement>, row: HTMLElement, itemId: string): boolean => {
    const { key, shiftKey, altKey } = event
    if (isModifier(key)) return false
    const isControl = event.metaKey || event.ctrlKey
    // G and a letter change the page.
    const followsG = lastKey.current.key === 'g' && event.timeStamp - lastKey.current.time < 1500
    lastKey.current = { key: key.toLowerCase(), time: event.timeStamp }
    // A bar code, or the address on a label, would add, copy and rename rows.
    if (isScanned(event)) {
      const text = `${takeHeld()?.text ?? ''}${key}`
      // Two fingers type "12" as fast.
      return /^[1-9]\d$/.test(text) && holdQuantity(event, itemId, text)
    }
    const typedOn = typeOn(event, row)
    if (typedOn !== null) return typedOn

    if (key === 'ArrowDown' || key === 'ArrowUp') {
      const by = key === 'ArrowDown' ? 1 : -1
      if (altKey && !isReadOnly) moveItem(itemId, by)
      else moveFocus(row, itemId, by, shiftKey)
      return true
    }
    if (isReadOnly && !readingKeys.includes(key)) return false
    const letter = key.toLowerCase()
    if (isControl) return runWithControl(letter, itemId)
    if (altKey) return false
    if (/^[1-9]$/.test(key)) return holdQuantity(event, itemId, key)
    if (letter === 'd' && !followsG) return hold(event, key, () => duplicate(itemId))
    const categoryId = letter === 'a' && !followsG && categoryOf(itemId)
    if (categoryId) return hold(event, key, () => startAdding(view, categoryId))
    return runNamedKey(event, row, itemId)
  }

  // Before the list itself reads the arrows: it knows no rows inside gear sets.
  const handleKey = (event: KeyboardEvent<HTMLElement>) => {
    const row = event.target as HTMLElement
    const itemId = row.dataset.rowId
    if (!itemId || !categoryOf(itemId)) return
    if (!event.key.startsWith('Arrow') && event.key !== 'Tab' && isRowLocked(row)) return
    if (['ArrowRight', 'ContextMenu', 'F10'].includes(event.key) && isTracked(row)) return
    if (!runKey(event, row, itemId)) return
    event.preventDefault()
    event.stopPropagation()
  }

  return {
    onClick: handleClick,
    onContextMenu: handleContextMenu,
    onKeyDownCapture: handleKey,
    ...longPress.handlers,
  }
}
