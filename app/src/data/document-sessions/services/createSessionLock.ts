import type { SupabaseClient } from '@supabase/supabase-js'
import { generateId } from '@/shared/utils/generateId'

type Client = Pick<SupabaseClient, 'from' | 'rpc'>

export interface LockStatus {
  state: 'acquiring' | 'held' | 'foreign' | 'released'
  /** Who has the document. Another window of this device has no time. */
  holder: { deviceLabel: string; openedAt: string | null } | null
}

/** What is used here of `navigator.locks`. */
export interface WindowLocks {
  request(
    name: string,
    options: { steal?: boolean; ifAvailable?: boolean },
    use: (lock: object | null) => Promise<void> | undefined,
  ): Promise<unknown>
}

interface Ports {
  /** Null while nobody is signed in, or no server can be reached. */
  openClient: () => Promise<Client | null>
  /** What other devices call this one. */
  label: string
  /** The browser's locks; without them windows do not keep out of each other's way. */
  locks?: WindowLocks | undefined
  /** The device's id, with which a page that loads again, or dies and is opened again, goes on with what it had. */
  deviceId?: string
}

/** How the sessions of a device begin. */
export const sessionsOf = (deviceId: string): string => `${deviceId} `

/** A lock of which nothing was heard for 30 seconds is free. */
const beatMs = 10_000

/**
 * Keeps a document open for editing in one place. The server decides between devices, the browser between windows. Without
 * a network the document counts as ours: whoever works offline must not be kept from it.
 */
export function createSessionLock(kind: string, id: string, { openClient, label, locks, deviceId }: Ports) {
  const sessionId = locks && deviceId ? `${sessionsOf(deviceId)}${kind}/${id}` : generateId()
  const listeners = new Set<() => void>()
  let status: LockStatus = { state: 'acquiring', holder: null }
  let leaveWindow: (() => void) | null = null
  let timer: ReturnType<typeof setInterval> | undefined

  function show(state: LockStatus['state'], holder: LockStatus['holder'] = null) {
    if (status.state === 'released' || (state === status.state && !holder && !status.holder)) return
    status = { state, holder }
    for (const listener of listeners) listener()
  }
  const showOtherWindow = () => show('foreign', { deviceLabel: label, openedAt: null })

  /** Answers whether this window has the document, and keeps it until `leaveWindow` or until another one takes over. */
  const holdWindow = (takesOver: boolean) =>
    new Promise<boolean>((resolve) => {
      if (!locks) return resolve(true)
      const how = takesOver ? { steal: true } : { ifAvailable: true }
      locks
        .request(`kvr-document ${kind}/${id}`, how, (lock) => {
          // Whoever left before this answer would otherwise find the document open elsewhere when they come back.
          const isHeld = !!lock && status.state !== 'released'
          resolve(isHeld)
          return isHeld
            ? new Promise<void>((leave) => {
                leaveWindow = leave
              })
            : undefined
        })
        .catch(() => {
          leaveWindow = null
          showOtherWindow() // Another window has taken the document over.
        })
    })

  async function hold(takesOver = false) {
    // A page that leaves and comes back at once asks twice. What keeps the second question out is then its own first one.
    if (!leaveWindow && !(await holdWindow(takesOver)) && !leaveWindow) return showOtherWindow()
    const client = await openClient().catch(() => null)
    const answer = await client?.rpc('hold_document', {
      p_kind: kind,
      p_document_id: id,
      p_session_id: sessionId,
      p_device_label: label,
      p_takes_over: takesOver,
    })
    if (status.state === 'released') return free() // while the question was under way
    const holder = answer?.error ? null : answer?.data
    if (!holder || holder.session_id === sessionId) return show('held')
    show('foreign', { deviceLabel: holder.device_label, openedAt: holder.opened_at })
  }

  async function leave() {
    // Without this window's lock, another window of the device may have the document.
    const isOurs = !locks || leaveWindow
    void leaveWindow?.()
    leaveWindow = null
    if (isOurs) await free()
  }

  async function free() {
    const client = await openClient().catch(() => null)
    // What fails here ends by itself, after 30 seconds.
    await client?.from('document_sessions').delete().eq('session_id', sessionId)
  }

  return {
    /** The server knows this window by it. */
    sessionId,
    getStatus: () => status,
    subscribe(listener: () => void): () => void {
      listeners.add(listener)
      return () => listeners.delete(listener)
    },
    start() {
      status = { state: 'acquiring', holder: null }
      timer ??= setInterval(() => void hold(), beatMs)
      return hold()
    },
    takeOver: () => hold(true),
    release(): Promise<void> {
      clearInterval(timer)
      timer = undefined
      show('released')
      return leave()
    },
  }
}
