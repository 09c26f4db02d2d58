import type { IconComponent } from '@/shared/components'
import './QuoteActionButton.css'

interface QuoteActionButtonProps {
  icon: IconComponent
  label: string
  /** What comes of the action; on a disabled button, why it is. */
  sublabel?: string | undefined
  onClick?: (() => void) | undefined
  dead?: boolean
}

export function QuoteActionButton({
  icon: Icon,
  label,
  sublabel,
  onClick,
  dead = false,
}: QuoteActionButtonProps) {
  return (
    <button
      type="button"
      className="quote-action"
      disabled={dead || !onClick}
      title={dead ? sublabel : undefined}
      onClick={onClick}
    >
      <Icon aria-hidden="true" />
      <span>
        <b>{label}</b>
        {sublabel && <small>{sublabel}</small>}
      </span>
    </button>
  )
}
