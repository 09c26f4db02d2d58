import { type ReactNode, use } from 'react'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useArrivalReason } from '@/shared/hooks/storage/useArrivalReason'
import { useOwnButton } from '@/shared/hooks/ui/usePageAction'
import { Button, type IconComponent } from './Button'
import './EmptyState.css'

const drawings: Record<string, ReactNode> = {
  generic: (
    <>
      <circle cx="24" cy="24" r="8" />
      <circle cx="40" cy="24" r="8" />
      <circle cx="24" cy="40" r="8" />
      <circle cx="40" cy="40" r="8" />
      <circle className="detail" cx="32" cy="32" r="4" />
    </>
  ),
  search: (
    <>
      <circle cx="28" cy="28" r="16" />
      <path d="M40 40 54 54" strokeLinecap="round" />
      <circle className="detail" cx="28" cy="28" r="4" />
    </>
  ),
  list: (
    <>
      <rect x="12" y="10" width="40" height="44" rx="4" />
      <path className="thin" d="M22 22h20M22 30h16M22 38h13" />
      <path d="M46 48 54 56" />
    </>
  ),
  time: (
    <>
      <rect x="10" y="12" width="44" height="44" rx="4" />
      <path d="M10 24h44" />
      <circle cx="32" cy="40" r="6" />
      <path d="M32 36v-4M36 40h4" strokeLinecap="round" />
    </>
  ),
  calendar: (
    <>
      <rect x="10" y="12" width="44" height="44" rx="4" />
      <path d="M10 22h44M22 12v10M42 12v10" />
      <circle className="detail" cx="32" cy="38" r="4" />
    </>
  ),
  case: (
    <>
      <rect x="12" y="18" width="40" height="32" rx="4" />
      <path d="M22 18v-2a4 4 0 0 1 4-4h12a4 4 0 0 1 4 4v2M12 26h40M32 36v4" />
      <circle className="detail" cx="32" cy="36" r="2" />
    </>
  ),
}

interface EmptyStateProps {
  /** "generic", "search", "list", "time", "calendar" or "case". */
  illustration?: string
  /** Shown in place of the drawing. */
  icon?: IconComponent
  title: ReactNode
  /** It says that there are no records of some kind; on a new device they may still be on their way. */
  isOfRecords?: boolean
  /** The title is that of the page, which has no other. */
  isPage?: boolean
  description?: ReactNode
  /**
   * One that `edits` is there for those who may change the page, as is the text that explains it. A minor one leaves the
   * blue button to another part of the page.
   */
  action?: {
    label: string
    onClick: () => void
    icon?: IconComponent
    edits?: boolean
    isMinor?: boolean
    /** The step of a tour that is about such a button. */
    tourTarget?: string
  }
  /** Further buttons beside the main one. */
  children?: ReactNode
}

/** Stands on a whole page or tab without entries; an empty group is just its add row. */
export function EmptyState({
  illustration = 'generic',
  icon: Icon,
  title,
  isOfRecords = false,
  isPage = false,
  description,
  action: given,
  children,
}: EmptyStateProps) {
  const arrivalReason = useArrivalReason()
  const waitsFor = isOfRecords ? arrivalReason : undefined
  const isRefused = use(ReadOnly) && given?.edits === true
  const action = isRefused ? undefined : given
  const isMain = action !== undefined && !action.isMinor
  useOwnButton(isMain, action?.label)
  const Heading = isPage ? 'h1' : 'h2'
  const drawing = Object.hasOwn(drawings, illustration) ? drawings[illustration] : drawings.generic
  return (
    <div className="ui-empty" data-testid="empty-state">
      <div className="ui-empty-frame">
        {Icon ? (
          <span className="ui-empty-icon">
            <Icon />
          </span>
        ) : (
          <svg viewBox="0 0 64 64" width="64" height="64" aria-hidden="true" focusable="false">
            {drawing}
          </svg>
        )}
        <Heading data-testid="empty-state-title">{waitsFor ?? title}</Heading>
        {description && !isRefused && !waitsFor && <p>{description}</p>}
        {(action || children) && (
          <div className="ui-empty-actions">
            {action && (
              <Button
                variant={isMain ? 'primary' : undefined}
                icon={action.icon}
                onClick={action.onClick}
                {...(action.tourTarget && {
                  'data-tour': `${action.tourTarget} ${isMain ? 'page-action' : ''}`.trim(),
                })}
                data-testid="empty-state-action"
              >
                {action.label}
              </Button>
            )}
            {children}
          </div>
        )}
      </div>
    </div>
  )
}
