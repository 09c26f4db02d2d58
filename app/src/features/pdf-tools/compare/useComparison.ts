import { useEffect, useRef, useState } from 'react'
import type { PdfToolError } from '@/data/pdf-tools'
import {
  type ComparedPage,
  type CompareReply,
  type CompareRequest,
  openCompareWorker,
  type ShownPair,
} from '@/data/pdf-tools/compare'

interface Comparison {
  /** The pages that are compared so far. */
  pages: readonly ComparedPage[]
  isDone: boolean
  shown: ShownPair | null
  error: PdfToolError | null
}

const nothing: Comparison = { pages: [], isDone: false, shown: null, error: null }

function readHighlight(): readonly [number, number, number] {
  const [red = 200, green = 0, blue = 30] = getComputedStyle(document.documentElement)
    .getPropertyValue('--v2-status-error')
    .trim()
    .split(/\s+/)
    .map(Number)
  return [red, green, blue]
}

/** Compares two files in a worker, which shows their pages as long as the screen is open. */
export function useComparison(before: File | undefined, after: File | undefined) {
  const [comparison, setComparison] = useState(nothing)
  const worker = useRef<Worker>(null)
  const ask = (request: CompareRequest) => worker.current?.postMessage(request)
  useEffect(() => {
    if (!before || !after) return
    setComparison(nothing)
    const opened = openCompareWorker()
    worker.current = opened
    opened.onmessage = ({ data }: MessageEvent<CompareReply>) =>
      setComparison((last) => {
        if (data.type === 'compared') return { ...last, pages: [...last.pages, data.page] }
        if (data.type === 'done') return { ...last, isDone: true }
        if (data.type === 'shown') return { ...last, shown: data.shown }
        return { ...last, error: data.error }
      })
    opened.onerror = ({ message }) =>
      setComparison((last) => ({ ...last, error: { code: 'WORKER_FAILED', message } }))
    const request: CompareRequest = { type: 'open', files: [before, after], highlight: readHighlight() }
    opened.postMessage(request)
    return () => opened.terminate()
  }, [before, after])
  return { ...comparison, show: (index: number) => ask({ type: 'show', index }) }
}
