import { execFileSync } from 'node:child_process'
import { copyFileSync, existsSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { timePdfTool } from './support/timePdfTool'

const file = process.env.PDF_FILE ?? ''

/** By their addresses: what the native program is asked for the same. */
const jobs = {
  // Of one file that is named twice the native program would write everything once.
  'merge-pdf': {
    files: [file, file],
    args: ['--empty', '--pages', file, 'copy.pdf', '--', 'out.pdf'],
    target: 3,
  },
  'split-pdf': { files: [file], args: ['--split-pages', file, 'out.pdf'], target: 2 },
  'linearize-pdf': { files: [file], args: ['--linearize', file, 'out.pdf'], target: 2 },
  'pdf-to-jpg': { files: [file], program: 'pdftoppm', args: ['-jpeg', file, 'out'], target: 2 },
}

function timeNative(program: string, args: readonly string[]): number {
  const folder = mkdtempSync(join(tmpdir(), 'pdf-'))
  copyFileSync(file, join(folder, 'copy.pdf'))
  const start = performance.now()
  execFileSync(program, args, { cwd: folder, stdio: 'ignore' })
  const needed = performance.now() - start
  rmSync(folder, { recursive: true })
  return needed
}

/** From the press of the button to the result, beside the native program. Takes a file that others have made. */
export function run(): Promise<Figure[]> | Figure[] {
  if (!existsSync(file)) {
    console.warn('  SKIPPED: name a long PDF, PDF_FILE=/path/manual.pdf, and install qpdf and poppler-utils')
    return []
  }
  return withBuiltApp(async (browser) => {
    const figures: Figure[] = []
    for (const [slug, job] of Object.entries(jobs)) {
      const { files, args, target } = job
      const program = 'program' in job ? job.program : 'qpdf'
      // On a first visit the whole application would be fetched at the same time.
      const page = await browser.newPage({ baseURL: address, serviceWorkers: 'block' })
      await page.goto(`/pdf-tools/${slug}`)
      await page.locator('.pdf-tool input[type=file]').first().setInputFiles(files)
      // The native program adds none.
      if (slug === 'merge-pdf') await page.getByText('File names as bookmarks').click()
      await page.waitForTimeout(3000) // Its pages are drawn.
      const own = []
      const native = []
      for (let round = 0; round < 7; round++) {
        own.push(await page.evaluate(timePdfTool))
        native.push(timeNative(program, args))
        await page.locator('.tool-result .quiet').click()
        await page.waitForTimeout(1500) // Somebody changes an option.
      }
      await page.close()
      figures.push({ name: slug, value: median(own) / median(native), unit: `times ${program}`, target })
    }
    return figures
  })
}
