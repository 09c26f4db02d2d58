import { FileDown, type LucideIcon } from 'lucide-react'
import type { DocumentKind } from '@/data/pdf'
import { type PageStep, usePageAction } from '@/shared/hooks/ui/usePageAction'
import { useDocumentExport } from './useDocumentExport'
import { usePreparedPdf } from './usePreparedPdf'

interface PagePaper {
  /** Says what is made: "Export call sheet". */
  label: string
  icon?: LucideIcon
  /** Loaded while the page is open, where that is known. */
  kind?: DocumentKind
  /** Why there is no paper yet. */
  disabledReason?: string
  /** A menu of the page offers it, too. */
  isInMenu?: boolean
  /** The page is about it: phones show it at their foot. */
  isDocked?: boolean
  /** Gets `exportPdf` of `useDocumentExport`; a paper with choices opens its dialog instead. */
  make: (exportPdf: ReturnType<typeof useDocumentExport>['exportPdf']) => unknown
}

interface PageExport {
  paper?: PagePaper | null
  /** Where the page leads to something else than its paper, such as "Send for signature". */
  next?: PageStep | null
}

/**
 * Each page says here what it makes. The frame offers it as the one blue button, and the key and the search command for
 * a PDF mean the same paper. Answers how to make it, and how to take the next step, from the page itself: the blue button
 * then shows that too.
 */
export function usePageExport({ paper, next }: PageExport) {
  const { progress, exportPdf } = useDocumentExport()
  usePreparedPdf(paper?.kind, !!paper && !paper.disabledReason)
  const { isBusy, run } = usePageAction(
    'paper',
    paper && { icon: FileDown, ...paper, run: () => paper.make(exportPdf) },
  )
  const { run: takeNext } = usePageAction('next', next)
  return { isExporting: isBusy, progress, exportPaper: () => void run(), takeNext: () => void takeNext() }
}
