import type { Adjustment } from './canvasTools'
import { askPaperWorker } from './paperWorker'
import type { ScanFilter } from './scanFilter'

/** A straightened page with one of the filters, as JPEG. Throws where this browser can't do that. */
export async function filterScan(page: Blob, filter: ScanFilter, adjustment: Adjustment = {}): Promise<Blob> {
  const filtered = await askPaperWorker((jobs) => jobs.filterScan(page, filter, adjustment))
  if (!filtered) throw new Error('The page is no picture')
  return filtered
}
