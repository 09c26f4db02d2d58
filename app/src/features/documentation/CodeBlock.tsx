import { lazy, Suspense } from 'react'
import { CopyButton } from '@/shared/components'
import { ErrorBoundary } from '@/shared/components/ErrorBoundary'
import './CodeBlock.css'

/** The colours for code come with the first document that has some. */
const HighlightedCode = lazy(() => import('./HighlightedCode'))

interface CodeBlockProps {
  language?: string | undefined
  text: string
}

/** Code, colored where its language is known. Drawings that are written as text belong here too. */
export function CodeBlock({ language = '', text }: CodeBlockProps) {
  const code = text.replace(/\n$/, '')
  return (
    <div className="documentation-code">
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: keys scroll it */}
      <pre tabIndex={0}>
        <code>
          <ErrorBoundary fallback={code}>
            <Suspense fallback={code}>
              <HighlightedCode language={language} text={code} />
            </Suspense>
          </ErrorBoundary>
        </code>
      </pre>
      <CopyButton text={code} />
    </div>
  )
}
