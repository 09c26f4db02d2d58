import type { ReactNode } from 'react'
import { scrollToAnchor } from '@/shared/utils/scrollToAnchor'
import { DocumentStamps } from './DocumentStamps'

interface DocumentHeadingProps {
  id: string
  level: 1 | 2 | 3 | 4 | 5 | 6
  /** False where it has links of its own. */
  isLink?: boolean
  children: ReactNode
}

/** Whoever presses a heading has its address. */
export function DocumentHeading({ id, level, isLink = true, children }: DocumentHeadingProps) {
  const Heading = `h${level}` as const
  if (level === 1)
    return (
      <>
        <h1 id={id}>{children}</h1>
        <DocumentStamps />
      </>
    )
  return (
    <Heading id={id}>
      {isLink ? (
        <a href={`#${encodeURIComponent(id)}`} onClick={scrollToAnchor}>
          {children}
        </a>
      ) : (
        children
      )}
    </Heading>
  )
}
