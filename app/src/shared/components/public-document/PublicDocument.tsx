import type { ReactNode } from 'react'
import { SeoHead } from '@/shared/components/SeoHead'
import { type GuestTexts, useGuestLanguage } from './useGuestLanguage'
import './PublicDocument.css'

interface PublicDocumentProps {
  /** Of the browser's tab. */
  title: string
  /** Of the document; missing leaves the reader's own. */
  language?: string | null | undefined
  guestTexts?: GuestTexts
  children: ReactNode
}

/** The frame of a page that somebody without an account opens by a link, such as a contract or a quote. */
export function PublicDocument({ title, language, guestTexts, children }: PublicDocumentProps) {
  useGuestLanguage(language, guestTexts)
  return (
    <div className="public-document">
      {/* The address is a key: it must not turn up in a search. */}
      <SeoHead title={title} noindex />
      {children}
    </div>
  )
}
