import { getCurrentUid } from '@/data/auth'

/** What stands on a paper, as this device reads it; null where it can't. */
export async function readPaperText(file: Blob): Promise<string | null> {
  const { runScannerPipeline } = await import('@/data/scanner')
  const answer = await runScannerPipeline(file, { uid: getCurrentUid() ?? undefined, useCache: true })
  return answer.ok ? answer.data.pages.map((page) => page.text).join('\n\n') : null
}
