import { Children, isValidElement, type ReactNode, useEffect, useRef } from 'react'
import { isGuide, useShownDocument } from './documentContext'

const isBlock = (block: ReactNode, tag: string, id?: string) =>
  isValidElement<{ id?: string }>(block) && block.type === tag && (!id || block.props.id === id)

/** What is closed would be missing on paper. */
function useOpenOnPaper() {
  const fold = useRef<HTMLDetailsElement>(null)
  useEffect(() => {
    let wasClosed = false
    // Some browsers say twice that they print.
    const open = () => {
      if (!fold.current || fold.current.open) return
      fold.current.open = true
      wasClosed = true
    }
    const restore = () => {
      if (fold.current && wasClosed) fold.current.open = false
      wasClosed = false
    }
    window.addEventListener('beforeprint', open)
    window.addEventListener('afterprint', restore)
    return () => {
      window.removeEventListener('beforeprint', open)
      window.removeEventListener('afterprint', restore)
    }
  }, [])
  return fold
}

/**
 * The blocks of a document. Guides say near their top what the application has to do, and whoever looks for the steps
 * needs none of it: from its heading to the rule that closes it, that is one line.
 */
export function FoldedRequirements({ children }: { children?: ReactNode }) {
  const shown = useShownDocument()
  const fold = useOpenOnPaper()
  const blocks = Children.toArray(children)
  const start = isGuide(shown) ? blocks.findIndex((block) => isBlock(block, 'h2', 'requirements')) : -1
  const end = blocks.findIndex((block, index) => index > start && isBlock(block, 'hr'))
  if (start < 0 || end < 0) return <div>{children}</div>
  const count = shown.content?.match(/^\| *`?REQ-/gm)?.length
  return (
    <div>
      {blocks.slice(0, start)}
      <details ref={fold} className="documentation-fold">
        <summary>
          <h2 id="requirements">{count ? `Requirements, ${count}` : 'Requirements'}</h2>
        </summary>
        {blocks.slice(start + 1, end)}
      </details>
      {blocks.slice(end + 1)}
    </div>
  )
}
