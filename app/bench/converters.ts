/*
 * Compares the conversion tools in the browser with native programs, and measures how they grow
 * with the size of a document. Office files go through both the tool and soffice, two generated
 * sheets through the tool alone, and a PDF through three exports. Most figures are therefore
 * ratios, which depend less on the speed of the machine than plain times do. One temporary folder
 * holds the soffice profile and everything written on the way, until the last figure is taken.
 * Without files from the environment, the generated sheets are still measured.
 */
import { execFileSync } from 'node:child_process'
import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { basename, extname, join } from 'node:path'
import { PDFDocument } from '@cantoo/pdf-lib'
import { utils, write } from '@e965/xlsx'
import type { Browser, Page } from '@playwright/test'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { timePdfTool } from './support/timePdfTool'

const files = process.env.OFFICE_FILES?.split(',') ?? []
const pdf = process.env.PDF_FILE ?? ''
/**
 * Looked up by the result of extname, which keeps the dot and the case of the file name, so the
 * keys match extensions in small letters.
 */
const slugs: Readonly<Record<string, string>> = {
  '.docx': 'word-to-pdf',
  '.rtf': 'rtf-to-pdf',
  '.xlsx': 'excel-to-pdf',
  '.xls': 'excel-to-pdf',
  '.pptx': 'pptx-to-pdf',
}
const rounds = 5

function timeOffice(file: string, folder: string): number {
  const start = performance.now()
  // A profile of its own keeps the run apart from a soffice that is already open and from the
  // settings of its user.
  const profile = `-env:UserInstallation=file://${folder}/profile`
  // Blocks until the program has ended and throws if it is missing or fails, so a failed
  // conversion never passes for a quick one.
  execFileSync('soffice', [profile, '--headless', '--convert-to', 'pdf', '--outdir', folder, file], {
    stdio: 'ignore',
  })
  return performance.now() - start
}

function timePictures(folder: string): number {
  const start = performance.now()
  // Draws each page as a JPEG at 150 dpi. Every round writes the same names again, so the folder
  // does not grow with the rounds.
  execFileSync('pdftoppm', ['-jpeg', '-r', '150', pdf, join(folder, 'page')])
  return performance.now() - start
}

/** From the choice of a file on an open page to its result. */
async function timeConversion(page: Page, file: string): Promise<number> {
  await page.waitForTimeout(3000) // As long as people look for their file.
  const start = performance.now()
  await page.locator('.pdf-tool input[type=file]').setInputFiles(file)
  await page.locator('.tool-result .ways').waitFor({ timeout: 120_000 })
  const needed = performance.now() - start
  // Comes after the clock has been read, so leaving the result is not part of the time. The next
  // round needs it, as it waits for the same elements to appear.
  await page.locator('.tool-result .quiet').click()
  return needed
}

async function openTool(browser: Browser, slug: string): Promise<Page> {
  // On a first visit the whole application would be fetched at the same time.
  const page = await browser.newPage({ baseURL: address, serviceWorkers: 'block' })
  await page.goto(`/pdf-tools/${slug}`)
  return page
}

/** Beside the native program with its start. */
async function measureFile(browser: Browser, file: string, folder: string): Promise<Figure> {
  timeOffice(file, folder) // Makes its profile.
  const page = await openTool(browser, slugs[extname(file)] ?? '')
  // Tool and program take turns within a round, so a busy moment tends to touch both. 900 ms
  // against 1,800 ms gives 0.5, which just meets the target.
  const ratios = []
  for (let round = 0; round < rounds; round++)
    ratios.push((await timeConversion(page, file)) / timeOffice(file, folder))
  await page.close()
  return { name: basename(file), value: median(ratios), unit: 'times soffice', target: 0.5 }
}

const words = ['Camera', 'Lens', 'Battery', 'Tripod', 'Monitor', 'Filter', 'Cable']

/**
 * Columns 0, 3, 6 and 9 hold text and the other six hold numbers. In row 2, column 1 is 2 * 1.5 +
 * 1 = 4, and column 3 is "Battery Filter".
 */
function writeGearSheet(rowCount: number, folder: string): string {
  const rows = Array.from({ length: rowCount }, (_, row) =>
    Array.from({ length: 10 }, (_, column) =>
      column % 3 ? row * 1.5 + column : `${words[row % 7]} ${words[(row + column) % 7]}`,
    ),
  )
  const book = utils.book_new()
  utils.book_append_sheet(book, utils.aoa_to_sheet(rows), 'Gear')
  const file = join(folder, `${rowCount} rows.xlsx`)
  writeFileSync(file, write(book, { type: 'buffer', bookType: 'xlsx' }))
  return file
}

/** A long sheet must not take longer by the square of its rows. */
async function measureSheets(browser: Browser, folder: string): Promise<Figure> {
  const short = writeGearSheet(1000, folder)
  const long = writeGearSheet(4000, folder)
  const page = await openTool(browser, 'excel-to-pdf')
  const ratios = []
  // Four times the rows should take at most four times as long. Growth by the square would come
  // out near 16.
  for (let round = 0; round < rounds; round++) {
    const needed = await timeConversion(page, short)
    ratios.push((await timeConversion(page, long)) / needed)
  }
  await page.close()
  return { name: '4,000 rows', value: median(ratios), unit: 'times 1,000 rows', target: 4 }
}

/** From the press of the button to the result. */
async function timeExport(browser: Browser, slug: string): Promise<number[]> {
  const page = await openTool(browser, slug)
  await page.locator('.pdf-tool input[type=file]').first().setInputFiles(pdf)
  await page.waitForTimeout(3000) // Its pages are drawn.
  const times = []
  for (let round = 0; round < rounds; round++) {
    // The function is sent to the page as source and runs there, so it cannot use anything from
    // its own module.
    times.push(await page.evaluate(timePdfTool))
    await page.locator('.tool-result .quiet').click()
    await page.waitForTimeout(1500) // Somebody changes an option.
  }
  await page.close()
  return times
}

async function measureExports(browser: Browser, folder: string): Promise<Figure[]> {
  const pages = (await PDFDocument.load(readFileSync(pdf))).getPageCount()
  const figures: Figure[] = []
  // The second tool has no target, so its figure is reported without one.
  for (const [slug, target] of [['pdf-to-docx', 5], ['pdf-to-excel']] as const) {
    // Milliseconds become seconds, then seconds per page, then seconds for 100 pages: 10,000 ms
    // for 250 pages gives 4.
    const value = (median(await timeExport(browser, slug)) / 1000 / pages) * 100
    figures.push({ name: slug, value, unit: 's for 100 pages', target })
  }
  const slides = median(await timeExport(browser, 'pdf-to-pptx'))
  // The same PDF is drawn by pdftoppm as often as the tool exported it, so both medians rest on
  // the same number of rounds.
  const native = Array.from({ length: rounds }, () => timePictures(folder))
  figures.push({ name: 'pdf-to-pptx', value: slides / median(native), unit: 'times pdftoppm', target: 2 })
  return figures
}

/** Office files into PDFs, and a PDF into office files. Both take files that others have made. */
export function run(): Promise<Figure[]> {
  const hasPdf = existsSync(pdf)
  if (!files.length)
    console.warn('  SKIPPED: name files that others have made, OFFICE_FILES=/path/a.docx,/path/b.xlsx')
  if (!hasPdf)
    console.warn('  SKIPPED: name a long PDF, PDF_FILE=/path/manual.pdf, and install poppler-utils')
  return withBuiltApp(async (browser) => {
    const folder = mkdtempSync(join(tmpdir(), 'office-'))
    const figures: Figure[] = []
    for (const file of files) figures.push(await measureFile(browser, file, folder))
    figures.push(await measureSheets(browser, folder))
    if (hasPdf) figures.push(...(await measureExports(browser, folder)))
    rmSync(folder, { recursive: true })
    return figures
  })
}
