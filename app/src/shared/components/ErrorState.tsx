import { OctagonAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { Button } from './Button'
import './EmptyState.css'

interface Action {
  label: string
  onClick: () => void
}

interface ErrorStateProps {
  title: ReactNode
  /** What happened and what to do. */
  description?: ReactNode
  primaryAction?: Action
  secondaryAction?: Action
  /** Technical details that help when somebody reports the fault. */
  children?: ReactNode
}

/** Stands in place of a page, tab or dialog that could not be shown. */
export function ErrorState({
  title,
  description,
  primaryAction,
  secondaryAction,
  children,
}: ErrorStateProps) {
  return (
    <div className="ui-empty" role="alert">
      <div className="ui-empty-frame">
        <span className="ui-empty-icon is-error">
          <OctagonAlert />
        </span>
        <h2>{title}</h2>
        {description && <p>{description}</p>}
        {(primaryAction || secondaryAction) && (
          <div className="ui-empty-actions">
            {primaryAction && (
              <Button variant="primary" onClick={primaryAction.onClick}>
                {primaryAction.label}
              </Button>
            )}
            {secondaryAction && <Button onClick={secondaryAction.onClick}>{secondaryAction.label}</Button>}
          </div>
        )}
        {children}
      </div>
    </div>
  )
}
