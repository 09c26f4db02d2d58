import { ChevronDown } from 'lucide-react'
import type { KeyboardEvent, ReactNode } from 'react'
import { classNames } from '@/shared/utils/classNames'
import './GroupHeader.css'

interface GroupHeaderProps {
  name: ReactNode
  count?: number
  isOpen?: boolean
  /** Called when somebody folds the group or opens it; without this it can't be folded. */
  onToggle?: (open: boolean) => void
  /** Quiet text behind the count. */
  detail?: ReactNode
  /**
   * Buttons at the end. Words in a `span` of a "multi" button show only where you work: it comes first, for they unfold as
   * the pointer arrives, and move the buttons before it.
   */
  actions?: ReactNode
  className?: string
}

/** Heads a group of a list and stays at the top while its rows pass below. */
export function GroupHeader({
  name,
  count,
  isOpen = true,
  onToggle,
  detail,
  actions,
  className,
}: GroupHeaderProps) {
  const handleKey = (event: KeyboardEvent) => {
    const wanted = event.key === 'ArrowRight' ? true : event.key === 'ArrowLeft' ? false : undefined
    if (wanted === undefined) return
    event.preventDefault()
    if (wanted !== isOpen) onToggle?.(wanted)
  }
  const words = (
    <>
      <b className="clip">{name}</b>
      {count !== undefined && <span className="muted">{count}</span>}
      {detail && <span className="muted clip">{detail}</span>}
    </>
  )
  return (
    <div className={classNames('gear-cat', className)}>
      {onToggle ? (
        <button
          type="button"
          className="ui-fold"
          aria-expanded={isOpen}
          onClick={() => onToggle(!isOpen)}
          onKeyDown={handleKey}
        >
          <ChevronDown />
          {words}
        </button>
      ) : (
        <span className="ui-fold">{words}</span>
      )}
      {actions}
    </div>
  )
}
