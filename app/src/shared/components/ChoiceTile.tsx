import { Check } from 'lucide-react'
import type { ComponentProps, ReactNode } from 'react'
import './ChoiceTile.css'

interface ChoiceTileProps extends Omit<ComponentProps<'input'>, 'type' | 'children' | 'className'> {
  children: ReactNode
  /** Leads the text, where no check mark follows it. */
  icon?: ReactNode
}

/** One of a few answers that are worth comparing: a radio button with its whole text. */
export const ChoiceTile = ({ children, icon, ...input }: ChoiceTileProps) => (
  <label className="ui-choice-tile">
    <input {...input} type="radio" />
    {icon}
    <span className="grow">{children}</span>
    {!icon && (
      <i aria-hidden="true">
        <Check size={14} strokeWidth={3} />
      </i>
    )}
  </label>
)
