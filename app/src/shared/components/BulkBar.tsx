import { X } from 'lucide-react'
import { type FocusEvent, type ReactNode, useEffect, useRef } from 'react'
import { useTranslation } from '@/i18n'
import { useEscapeToClose } from '@/shared/hooks/ui/useEscapeToClose'
import { IconButton } from './Button'
import './BulkBar.css'

interface BulkBarProps {
  /** How many rows are selected; without any the bar is gone. */
  count: number
  /** What is worth knowing about them, beside their number. */
  detail?: ReactNode
  onClear: () => void
  /** Buttons for what can be done with the selected rows. */
  children: ReactNode
}

/** The bar goes with its last row: a focus in it returns to where it came from, or to the list's current row. */
function useFocusReturn() {
  const origin = useRef<EventTarget | null>(null)
  const hasFocus = useRef(false)
  useEffect(
    () => () => {
      if (!hasFocus.current) return
      const from = origin.current
      // The list then knows which row took the place of a deleted one.
      requestAnimationFrame(() => {
        if (document.activeElement !== document.body) return
        const target =
          from instanceof HTMLElement && from.isConnected
            ? from
            : document.querySelector<HTMLElement>('.ui-long-list [role="row"][tabindex="0"]')
        target?.focus({ preventScroll: true })
      })
    },
    [],
  )
  return {
    onFocus: ({ currentTarget, relatedTarget }: FocusEvent) => {
      if (!currentTarget.contains(relatedTarget as Node | null))
        origin.current = relatedTarget ?? origin.current
      hasFocus.current = true
    },
    onBlur: () => {
      hasFocus.current = false
    },
  }
}

/** Floats at the bottom while rows are selected; Escape clears the selection. */
export const BulkBar = (props: BulkBarProps) => (props.count > 0 ? <OpenBar {...props} /> : null)

function OpenBar({ count, detail, onClear, children }: BulkBarProps) {
  const { t, tPlural } = useTranslation()
  useEscapeToClose(onClear)
  return (
    <div
      {...useFocusReturn()}
      className="ui-bulk"
      data-tour="bulk-bar"
      role="toolbar"
      aria-label={t('ui.bulk.label', 'Selected rows')}
    >
      <b aria-live="polite">
        {tPlural('ui.bulk.count', count, { one: '{count} selected', other: '{count} selected' })}
        {detail && <small className="muted">{detail}</small>}
      </b>
      <div className="actions">{children}</div>
      <IconButton icon={X} label={t('ui.bulk.clear', 'Clear selection')} onClick={onClear} />
    </div>
  )
}
