import type { ComponentProps } from 'react'
import { Link } from 'react-router'
import { useTranslation } from '@/i18n'
import { scrollToAnchor } from '@/shared/utils/scrollToAnchor'
import { useShownDocument } from './documentContext'
import { resolveDocumentationLink } from './lib/resolveDocumentationLink'

const isOutside = (href: string) => /^([a-z][a-z\d+.-]*:|\/\/)/i.test(href)

/** A link of a document. One that leads nowhere in the application is text. */
export function DocumentationLink({ href, children, ...rest }: ComponentProps<'a'>) {
  const { t } = useTranslation()
  const { path } = useShownDocument()
  if (!href) return children
  if (href.startsWith('#')) {
    return (
      <a {...rest} href={href} onClick={scrollToAnchor}>
        {children}
      </a>
    )
  }
  if (isOutside(href)) {
    return (
      <a {...rest} href={href} target="_blank" rel="noopener noreferrer">
        {children}
      </a>
    )
  }
  const target = resolveDocumentationLink(path, href)
  if (!target) {
    return (
      <span
        className="documentation-nowhere"
        title={t('documentation.linkUnavailable', 'Not available in the documentation viewer')}
      >
        {children}
      </span>
    )
  }
  return (
    <Link {...rest} to={target.to + target.hash}>
      {children}
    </Link>
  )
}
