import {
  type CSSProperties,
  type FocusEvent,
  type SyntheticEvent,
  useEffect,
  useRef,
  useState,
  useSyncExternalStore,
} from 'react'
import { subscribeToNothing } from '@/shared/utils/subscribeToNothing'
import { type Colleague, colleagueOf, useJoinedRoom } from './useProjectRoom'

export interface FieldLock {
  /** Who edits the field on another page. */
  holder: Colleague | null
  /** The holder edits another field that writes the same thing. */
  isBeside?: boolean
  /** Who is in the field without editing at this moment. */
  visitor: Colleague | null
  /** Props for the element around the field: it takes the lock while somebody works inside, and keeps others out. */
  lockProps: {
    inert?: boolean
    'data-locked'?: true
    style?: CSSProperties
    onFocus?: (event: FocusEvent) => void
    onBlur?: () => void
    onKeyDownCapture?: (event: SyntheticEvent) => void
    onInput?: () => void
  }
}

const free: FieldLock = { holder: null, visitor: null, lockProps: {} }
/** Where something is typed or chosen. A button does its work at once, and so needs no lock. */
const isField = (target: EventTarget) =>
  target instanceof Element && target.matches('input, textarea, select, [role="combobox"], [contenteditable]')

/** Fields may stand in a larger part that has a lock too: the innermost one takes the focus. */
const taken = new WeakSet<Event>()

/**
 * Joins a field or a record to the edit locks of a shared project. Elsewhere it changes nothing, nor without an id, as
 * where several records are edited at once.
 */
export function useFieldLock(entityId: string | null): FieldLock {
  const room = useJoinedRoom()
  const locks = room?.canEdit && entityId ? room.locks : null
  const claim = useSyncExternalStore(
    locks?.subscribe ?? subscribeToNothing,
    () => (entityId && locks?.findHolder(entityId)) || null,
  )
  const visitorUid = useSyncExternalStore(
    room?.presence.subscribe ?? subscribeToNothing,
    () => (entityId && room?.presence.getRemoteFocusMap().get(entityId)?.uid) || null,
  )
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined)
  const [place] = useState({ isInside: false })
  const enter = room?.enter
  const leave = room?.leave
  const isOpen = !claim && room?.canEdit
  // biome-ignore lint/correctness/useExhaustiveDependencies: whoever loses the field, or may not edit any more, has left it
  useEffect(() => {
    // Rows of a project that nobody shares come and go by the hundred while it scrolls.
    if (!leave) return
    return () => {
      clearTimeout(leaving.current)
      place.isInside = false
      leave(place)
    }
  }, [leave, place, entityId, isOpen])
  if (!room || !locks || !enter || !entityId) return free
  if (claim) {
    const holder = colleagueOf(room, claim.uid)
    const isBeside = claim.entityId !== entityId
    const style = { '--holder': holder.color } as CSSProperties
    return { holder, isBeside, visitor: null, lockProps: { inert: true, 'data-locked': true, style } }
  }
  const work = () => {
    clearTimeout(leaving.current)
    place.isInside = true
    enter(entityId, place, true)
  }
  return {
    holder: null,
    visitor: visitorUid && visitorUid !== room.uid ? colleagueOf(room, visitorUid) : null,
    lockProps: {
      onFocus({ target, nativeEvent }) {
        if (taken.has(nativeEvent)) return
        taken.add(nativeEvent)
        clearTimeout(leaving.current)
        place.isInside = true
        enter(entityId, place, isField(target))
      },
      // Lists and dialogs of the field belong to it, and get the focus a moment after it has left the field.
      onBlur() {
        clearTimeout(leaving.current)
        leaving.current = setTimeout(() => {
          place.isInside = false
          leave?.(place)
        })
      },
      // The lock has to be taken before the field itself reads the key: Enter may leave it.
      onKeyDownCapture({ target }) {
        if (place.isInside && isField(target)) work()
      },
      onInput() {
        if (place.isInside) work()
      },
    },
  }
}
