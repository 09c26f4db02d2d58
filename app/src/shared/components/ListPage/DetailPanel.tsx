import { type KeyboardEvent, type ReactNode, useEffect, useRef } from 'react'
import { SavesAtOnce } from '@/shared/contexts/savesAtOnce'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useSwipeToClose } from '@/shared/hooks/ui/useSwipeToClose'
import { ModalShell } from '../ModalShell'
import '../Facts.css'
import './DetailPanel.css'

interface DetailPanelProps {
  label: string
  /** Id of the open entry: when another one opens, it takes the focus again. */
  entryId: string | undefined
  /** The panel beside the list gets the focus, as drawers and sheets do anyway. */
  takesFocus: boolean
  onClose: () => void
  children: ReactNode
}

/** The open entry of a list: beside it, on tablets in a drawer, on phones in a sheet. */
export function DetailPanel({ label, entryId, takesFocus, onClose, children }: DetailPanelProps) {
  const isWide = useMediaQuery('(min-width: 1024px)')
  const isPhone = useMediaQuery('(max-width: 767px)')
  const panel = useRef<HTMLElement>(null)
  useEffect(() => {
    if (takesFocus && entryId) panel.current?.focus({ preventScroll: true })
  }, [takesFocus, entryId])
  const handleKey = ({ key, target, currentTarget, defaultPrevented }: KeyboardEvent) => {
    // Keys of an open menu arrive here as well.
    if (key === 'Escape' && !defaultPrevented && currentTarget.contains(target as Node)) onClose()
  }
  return isWide ? (
    <aside ref={panel} tabIndex={-1} className="panel ui-card" aria-label={label} onKeyDown={handleKey}>
      <SavesAtOnce value>{children}</SavesAtOnce>
    </aside>
  ) : (
    <ModalShell
      isOpen
      onClose={onClose}
      savesAtOnce
      place={isPhone ? 'bottom' : 'right'}
      label={label}
      className="ui-detail-sheet"
    >
      {children}
    </ModalShell>
  )
}

/** The first line of the panel; on phones it pulls the sheet down. */
export const DetailHead = ({ onClose, children }: { onClose: () => void; children: ReactNode }) => (
  <div className="ui-detail-head" {...useSwipeToClose(onClose)}>
    <i className="ui-grab phone" aria-hidden="true" />
    {children}
  </div>
)
