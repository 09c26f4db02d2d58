import type { ReactNode } from 'react'
import { createStore } from 'zustand/vanilla'
import type { ErrorCode } from './errorCodes'
import { getSetting } from './settings'

export type ToastType = 'success' | 'error' | 'warning' | 'info'

/** A text, an element or a caught error. */
export type ToastText = ReactNode | Error

export interface ToastInput {
  title?: ToastText
  message?: ToastText
  type?: ToastType
  /** Milliseconds on screen; when not given, as long as the person wants. */
  duration?: number
  /** The toast stays until it is dismissed. */
  persist?: boolean
  /** Stands below the text, and leads to what the guide says of it. */
  code?: ErrorCode
  action?: { label: string; onClick: () => void }
  /** Offers "Redo" where there is no action. */
  onRedo?: () => void
  /** Of several toasts with the same topic only the newest stays. */
  topic?: string
}

export interface ToastRecord extends ToastInput {
  id: string
  type: ToastType
  duration: number
}

const maxToasts = 3

/** Whoever has to do something needs the time to press the code. */
const timeForCodes = 10_000

/** What is on screen, the oldest first. Toasts shown before the page stands wait here for it. */
export const toastStore = createStore<readonly ToastRecord[]>(() => [])

/** Shows a toast, also from code outside components, and returns its id. */
export function showToast(input: ToastInput): string {
  const toast: ToastRecord = {
    ...input,
    id: Math.random().toString(36).slice(2, 9),
    type: input.type ?? 'info',
    duration: input.duration ?? (input.code ? timeForCodes : getSetting('notifications_duration_ms', 4000)),
  }
  toastStore.setState((shown) => {
    const toasts = input.topic ? shown.filter(({ topic }) => topic !== input.topic) : shown
    if (toasts.length < maxToasts) return [...toasts, toast]
    const leaving = toasts.find((candidate) => !candidate.persist) ?? toasts[0]
    return [...toasts.filter((candidate) => candidate !== leaving), toast]
  }, true)
  return toast.id
}

export function dismissToast(id: string): void {
  toastStore.setState((toasts) => toasts.filter((toast) => toast.id !== id), true)
}

/** Settles once nobody can press its action any more. */
export const whenToastLeaves = (id: string): Promise<void> =>
  new Promise((resolve) => {
    const stop = toastStore.subscribe((toasts) => {
      if (toasts.some((toast) => toast.id === id)) return
      stop()
      resolve()
    })
  })
