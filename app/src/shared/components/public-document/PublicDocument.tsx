import type { ReactNode } from 'react'
import { SeoHead } from '@/shared/components/SeoHead'
import { classNames } from '@/shared/utils/classNames'
import { type GuestTexts, useGuestLanguage } from './useGuestLanguage'
import './PublicDocument.css'

interface PublicDocumentProps {
  /** Title of the browser's tab. */
  title: string
  /** Language of the document; missing leaves the reader's own. */
  language?: string | null | undefined
  guestTexts?: GuestTexts
  /** Uses all the room that a large screen has. */
  isWide?: boolean
  children: ReactNode
}

/** The frame of a page that somebody without an account opens by a link, such as a contract or a quote. */
export function PublicDocument({ title, language, guestTexts, isWide, children }: PublicDocumentProps) {
  useGuestLanguage(language, guestTexts)
  return (
    <div className={classNames('public-document', isWide && 'is-wide')}>
      {/* The address is a key: it must not turn up in a search. */}
      <SeoHead title={title} noindex />
      {children}
    </div>
  )
}
