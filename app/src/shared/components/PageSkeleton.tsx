/*
 * Draws grey shapes in the layout of a page and reports to the page actions service that a page is
 * loading. Screen readers get the label as a status instead of the shapes.
 */
import { useEffect } from 'react'
import { notePageLoading } from '@/shared/services/pageActions'
import { Skeleton } from './Skeleton'

/** Stands in for a page whose code is still loading. */
export function PageSkeleton({ label = 'Loading…' }: { label?: string }) {
  // The function is itself the effect, so React takes what it returns as the cleanup on unmount.
  // The empty list keeps later renders from reporting again.
  useEffect(notePageLoading, [])
  return (
    <div role="status" aria-label={label} className="grid min-h-[300px] content-start gap-6 p-6">
      <span className="sr-only">{label}</span>
      <div className="flex items-center gap-4">
        <Skeleton width={48} height={48} />
        <div className="grid flex-1 gap-2">
          <Skeleton width="40%" height={18} />
          <Skeleton width="25%" />
        </div>
      </div>
      <div className="grid gap-3">
        <Skeleton width="100%" />
        <Skeleton width="83.3%" />
        <Skeleton width="66.7%" />
      </div>
      <div className="grid gap-4 md:grid-cols-2 lg:grid-cols-3">
        <Skeleton height={120} />
        <Skeleton height={120} />
        <Skeleton height={120} />
      </div>
    </div>
  )
}
