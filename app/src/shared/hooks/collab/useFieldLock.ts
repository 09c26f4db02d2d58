import { type CSSProperties, useEffect, useRef, useSyncExternalStore } from 'react'
import type { LockClaim } from '@/data/collab/entityLocks/createEntityLocks'
import { personColor } from '@/shared/components/PersonAvatar'
import { useJoinedRoom } from './useProjectRoom'

export interface FieldLock {
  /** Who edits it on another page, as the members of the project know them. */
  holder: { displayName?: string | null; color: string } | null
  /** For the element around the field: it takes the lock while somebody works inside, and keeps others out. */
  lockProps: {
    inert?: boolean
    'data-locked'?: true
    style?: CSSProperties
    onFocus?: () => void
    onBlur?: () => void
    onKeyDownCapture?: () => void
    onInput?: () => void
  }
}

const free: FieldLock = { holder: null, lockProps: {} }
const subscribeToNothing = () => () => {}

/** Joins a field or a record to the edit locks of a shared project. Elsewhere it changes nothing. */
export function useFieldLock(entityId: string): FieldLock {
  const room = useJoinedRoom()
  const locks = room?.canEdit ? room.locks : null
  const uid = useSyncExternalStore<LockClaim['uid'] | undefined>(
    locks?.subscribe ?? subscribeToNothing,
    () => locks?.findHolder(entityId)?.uid,
  )
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined)
  const isInside = useRef(false)
  useEffect(
    () => () => {
      clearTimeout(leaving.current)
      if (isInside.current) locks?.release(entityId)
      isInside.current = false
    },
    [locks, entityId],
  )
  if (!room || !locks) return free
  if (uid) {
    const { displayName, email } = room.members.get(uid) ?? {}
    const color = personColor(uid)
    return {
      holder: { displayName: displayName || email, color },
      lockProps: { inert: true, 'data-locked': true, style: { '--holder': color } as CSSProperties },
    }
  }
  const claim = () => {
    clearTimeout(leaving.current)
    isInside.current = true
    locks.claim(entityId)
    room.presence.setFocus(entityId)
  }
  const leave = () => {
    isInside.current = false
    locks.release(entityId)
    room.presence.setFocus(null)
  }
  return {
    holder: null,
    lockProps: {
      onFocus: claim,
      // Its lists and dialogs belong to it, and get the focus a moment after it has left the field.
      onBlur: () => {
        clearTimeout(leaving.current)
        leaving.current = setTimeout(leave)
      },
      // Before the field itself reads the key: Enter may leave it.
      onKeyDownCapture: claim,
      onInput: claim,
    },
  }
}
