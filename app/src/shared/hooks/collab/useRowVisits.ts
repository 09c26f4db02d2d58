import { type FocusEvent, useEffect, useRef, useState } from 'react'
import { useJoinedRoom } from './useProjectRoom'

/** Somebody else edits the row at this moment. */
export const isRowLocked = (row: Element | null): boolean => !!row?.querySelector('[data-locked]')

/** Around a list: shows the others of a shared project on which of its rows this person is. */
export function useRowVisits(lockIdOf: (rowId: string) => string) {
  const room = useJoinedRoom()
  const [place] = useState({})
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined)
  const leave = room?.leave
  const canEdit = room?.canEdit
  // biome-ignore lint/correctness/useExhaustiveDependencies: nothing blurs when the list goes, or may only be read
  useEffect(
    () => () => {
      clearTimeout(leaving.current)
      leave?.(place)
    },
    [leave, place, canEdit],
  )
  if (!room || !canEdit) return {}
  return {
    onFocus({ target }: FocusEvent<HTMLElement>) {
      const { rowId } = target.dataset
      if (!rowId) return
      clearTimeout(leaving.current)
      room.enter(lockIdOf(rowId), place, false)
    },
    onBlur() {
      clearTimeout(leaving.current)
      leaving.current = setTimeout(() => room.leave(place))
    },
  }
}
