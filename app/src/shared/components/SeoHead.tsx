import { createContext, use, useEffect } from 'react'
import { useDocumentTitle } from '@/shared/hooks/ui/useDocumentTitle'

export interface SeoHeadProps {
  title?: string
  description?: string
  /** Words parted by commas. */
  keywords?: string
  /** Structured data for search engines. */
  jsonLd?: object
  /** Asks search engines to leave the page out. */
  noindex?: boolean
  /** Lets the crawlers of language models read the page. */
  allowAi?: boolean
}

/** Takes the heads of pages that are rendered without a browser, where no effect runs. */
export const HeadContext = createContext<(head: SeoHeadProps) => void>(() => {})

/** Sets the page's title and head while it is shown, and puts back what was there. */
export function SeoHead(head: SeoHeadProps) {
  const { title, description, keywords, jsonLd, noindex, allowAi } = head
  use(HeadContext)(head)
  useDocumentTitle(title)

  const robots = [noindex && 'noindex, nofollow', !allowAi && 'noai, noimageai'].filter(Boolean).join(', ')
  useMeta('description', description)
  useMeta('keywords', keywords)
  useMeta('robots', robots)

  const data = jsonLd && JSON.stringify(jsonLd)
  useEffect(() => {
    if (!data) return
    // An entry page may have brought it along.
    const script =
      document.head.querySelector<HTMLScriptElement>('script[type="application/ld+json"]') ??
      document.createElement('script')
    script.type = 'application/ld+json'
    script.textContent = data
    document.head.append(script)
    return () => script.remove()
  }, [data])
  return null
}

function useMeta(name: string, content: string | undefined) {
  useEffect(() => {
    if (!content) return
    const existing = document.head.querySelector<HTMLMetaElement>(`meta[name="${name}"]`)
    const meta = existing ?? document.createElement('meta')
    const before = existing?.content
    meta.name = name
    meta.content = content
    if (!existing) document.head.append(meta)
    return () => {
      if (before === undefined) meta.remove()
      else meta.content = before
    }
  }, [name, content])
}
