/*
 * Links to the shared documents and counts the files that wait there. The number comes from the
 * `inboxState` store, so the link appears, counts and goes away by itself wherever it is placed.
 */
import { Inbox } from 'lucide-react'
import { Link } from 'react-router'
import { useStore } from 'zustand'
import { useTranslation } from '@/i18n'
import { inboxState } from '@/shared/services/inboxState'
import './NotificationBell.css'

interface InboxLinkProps {
  className?: string
  iconSize: number
  /** Shows the icon without its word. */
  isRail?: boolean
  onClick?: () => void
}

/** The link to the inbox, there as long as shared files wait for their place. */
export function InboxLink({ className, iconSize, isRail = false, onClick }: InboxLinkProps) {
  const { t, tPlural } = useTranslation()
  const waiting = useStore(inboxState, (state) => state.waiting)
  // Zero takes the whole link away, not just its count.
  if (!waiting) return null
  // Screen readers get this in place of the content, with the full number: 120 files show as `99+`
  // but are read as 120.
  const label = tPlural('navigation.inboxWaiting', waiting, {
    one: 'Inbox, {count} file',
    other: 'Inbox, {count} files',
  })
  return (
    <Link
      to="/shared-documents"
      className={className}
      aria-label={label}
      title={isRail ? label : undefined}
      onClick={onClick}
    >
      <Inbox size={iconSize} strokeWidth={1.75} />
      {!isRail && <span>{t('navigation.pages.sharedDocuments', 'Inbox')}</span>}
      <b className="bell-count">{waiting > 99 ? '99+' : waiting}</b>
    </Link>
  )
}
