import { useEffect, useEffectEvent, useState } from 'react'
import { useTranslation } from '@/i18n'
import { useKeyboardHeight } from '@/shared/hooks/ui/useKeyboardHeight'
import type { ToastRecord } from '@/shared/services/showToast'
import { keepFocus } from '@/shared/utils/focusable'
import { Toast } from './Toast'

interface ToastContainerProps {
  toasts: readonly ToastRecord[]
  onDismiss: (id: string) => void
}

export function ToastContainer(props: ToastContainerProps) {
  return props.toasts.length === 0 ? null : <ToastRegion {...props} />
}

function ToastRegion({ toasts, onDismiss }: ToastContainerProps) {
  const { t } = useTranslation()
  const keyboard = useKeyboardHeight()
  const [held, setHeld] = useState(false)
  const dismiss = (id: string) => {
    // The removed toast takes the focus and the pointer with it and tells nobody.
    if (document.activeElement?.closest('.ui-toast')) keepFocus(document.activeElement, document.body)
    setHeld(false)
    onDismiss(id)
  }
  return (
    // Messages never stand over buttons: not over the bar of selected rows, the foot of the sidebar nor a phone’s docked
    // forms. Beside a dialog they have the corner of the window, and beside a drawer at the left the other one.
    <section
      aria-live="polite"
      aria-label={t('common.notifications', 'Notifications')}
      className="fixed left-[calc(var(--frame-left)+1rem)] bottom-[calc(var(--frame-bottom)+1rem)] z-(--v2-z-toast) grid w-[372px] gap-2 md:in-[body:has(.page-dock)]:[--frame-bottom:calc(var(--v2-bottombar-height)+env(safe-area-inset-bottom)+65px)] md:in-[body:has(.ui-bulk):not(:has(.ui-modal))]:bottom-[calc(var(--frame-bottom)+76px)] md:in-[body:has(.ui-modal:not(.at-left))]:left-4 md:in-[body:has(.ui-modal.at-left)]:right-4 md:in-[body:has(.ui-modal.at-left)]:left-auto max-md:inset-x-3 max-md:bottom-[calc(128px+env(safe-area-inset-bottom))] max-md:in-[body:has(.page-dock):not(:has(.ui-docked-form,.more-sheet,.ui-modal,.floor-plan))]:bottom-[calc(193px+env(safe-area-inset-bottom))] max-md:in-[body:has(.ui-docked-form):not(:has(.more-sheet,.ui-modal,.floor-plan))]:bottom-[calc(var(--frame-bottom)+212px)] max-md:w-auto max-md:in-[body:has(.more-sheet,.ui-modal,.floor-plan)]:top-[calc(12px+env(safe-area-inset-top))] max-md:in-[body:has(.more-sheet,.ui-modal,.floor-plan)]:bottom-auto max-md:in-[body:has(.ui-modal)]:right-[60px]"
      // A phone's keyboard lifts the fields of a docked form, and would cover what stands there.
      style={keyboard ? { marginBottom: keyboard } : undefined}
      onPointerEnter={(event) => setHeld(event.pointerType === 'mouse')}
      onPointerLeave={() => setHeld(false)}
      onFocus={() => setHeld(true)}
      onBlur={() => setHeld(false)}
    >
      {toasts.map((toast) => (
        <TimedToast key={toast.id} toast={toast} held={held} onDismiss={dismiss} />
      ))}
    </section>
  )
}

interface TimedToastProps {
  toast: ToastRecord
  /** Nobody loses a toast while pointing at it or reaching its button by keyboard. */
  held: boolean
  onDismiss: (id: string) => void
}

function TimedToast({ toast, held, onDismiss }: TimedToastProps) {
  const { id, duration, persist } = toast
  const expire = useEffectEvent(() => onDismiss(id))
  useEffect(() => {
    if (persist || held) return
    const timer = setTimeout(() => expire(), duration)
    return () => clearTimeout(timer)
  }, [duration, persist, held])
  return <Toast {...toast} onDismiss={() => onDismiss(id)} />
}
