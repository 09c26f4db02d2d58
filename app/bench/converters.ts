import { execFileSync } from 'node:child_process'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { basename, extname, join } from 'node:path'
import { address, type Figure, median, withBuiltApp } from './support/serve'

const files = process.env.OFFICE_FILES?.split(',') ?? []
const slugs: Readonly<Record<string, string>> = {
  '.docx': 'word-to-pdf',
  '.rtf': 'rtf-to-pdf',
  '.xlsx': 'excel-to-pdf',
  '.xls': 'excel-to-pdf',
  '.pptx': 'pptx-to-pdf',
}

function timeNative(file: string, folder: string): number {
  const start = performance.now()
  const profile = `-env:UserInstallation=file://${folder}/profile`
  execFileSync('soffice', [profile, '--headless', '--convert-to', 'pdf', '--outdir', folder, file], {
    stdio: 'ignore',
  })
  return performance.now() - start
}

/** From the choice of a file on an open page to its result, beside the native program with its start. */
export function run(): Promise<Figure[]> | Figure[] {
  if (!files.length) {
    console.warn('  SKIPPED: name files that others have made, OFFICE_FILES=/path/a.docx,/path/b.xlsx')
    return []
  }
  return withBuiltApp(async (browser) => {
    const folder = mkdtempSync(join(tmpdir(), 'office-'))
    const figures: Figure[] = []
    for (const file of files) {
      timeNative(file, folder) // Makes its profile.
      const page = await browser.newPage({ baseURL: address })
      await page.goto(`/pdf-tools/${slugs[extname(file)]}`)
      const ratios = []
      for (let round = 0; round < 5; round++) {
        await page.waitForTimeout(3000) // As long as people look for their file.
        const start = performance.now()
        await page.locator('.pdf-tool input[type=file]').setInputFiles(file)
        await page.locator('.tool-result .ways').waitFor()
        const needed = performance.now() - start
        await page.locator('.tool-result .quiet').click()
        ratios.push(needed / timeNative(file, folder))
      }
      await page.close()
      figures.push({ name: basename(file), value: median(ratios), unit: 'times soffice', target: 0.5 })
    }
    rmSync(folder, { recursive: true })
    return figures
  })
}
