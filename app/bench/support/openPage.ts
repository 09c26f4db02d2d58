import { type DocumentKind, preparePdfWorker } from '@/data/pdf'

const timeToLook = 1500

/** What somebody waits for who has looked at a page with a paper before pressing its button. */
export async function onOpenPage<Result>(kind: DocumentKind, work: () => Promise<Result>): Promise<Result> {
  const close = preparePdfWorker(kind)
  await new Promise((resolve) => setTimeout(resolve, timeToLook))
  try {
    return await work()
  } finally {
    close()
  }
}
