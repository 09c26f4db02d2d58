import { readFile } from 'node:fs/promises'
import type { Download } from '@playwright/test'
import { textOfPdf } from '../../test/pdfText'

/** The text of a PDF that the page saved. */
export async function readPdf(download: Download): Promise<string> {
  const bytes = await readFile(await download.path())
  return (await textOfPdf(new Blob([new Uint8Array(bytes)]))).join('\n')
}
