import { createContext, type ReactNode, useContext } from 'react'
import { useStore } from 'zustand'
import { ToastContainer } from '@/shared/components/Toast'
import {
  dismissToast,
  showToast,
  type ToastInput,
  type ToastText,
  type ToastType,
  toastStore,
} from '@/shared/services/showToast'

type ToastOptions = Omit<ToastInput, 'message' | 'type'>

export interface ToastApi {
  success: (message: ToastText, options?: ToastOptions) => string
  error: (message: ToastText, options?: ToastOptions) => string
  warning: (message: ToastText, options?: ToastOptions) => string
  info: (message: ToastText, options?: ToastOptions) => string
  /** What undo or redo just did, with a "Redo" button where `onRedo` is given. */
  undoRedo: (message: ToastText, options?: { duration?: number; onRedo?: () => void }) => string
  dismiss: (id: string) => void
}

const show =
  (type: ToastType) =>
  (message: ToastText, options: ToastOptions = {}) =>
    showToast({ ...options, message, type })

let latestStep = ''

const api: ToastApi = {
  success: show('success'),
  error: show('error'),
  warning: show('warning'),
  info: show('info'),
  undoRedo: (message, options) => {
    dismissToast(latestStep) // Several steps in a row would push everything else off the screen.
    latestStep = show('info')(message, options)
    return latestStep
  },
  dismiss: dismissToast,
}

const ToastContext = createContext<ToastApi | null>(null)

export function ToastProvider({ children }: { children: ReactNode }) {
  return (
    <ToastContext value={api}>
      {children}
      <ToastList />
    </ToastContext>
  )
}

// Apart from the provider, so that a toast renders no screen again.
function ToastList() {
  return <ToastContainer toasts={useStore(toastStore)} onDismiss={dismissToast} />
}

/** Shows messages that go by themselves. Code outside components calls `showToast`. */
export function useToast(): ToastApi {
  const context = useContext(ToastContext)
  if (!context) throw new Error('useToast must be used within a ToastProvider')
  return context
}
