import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium } from '@playwright/test'
import { build, preview } from 'vite'
import { findBrowser, root } from '../../tools/setup.mjs'
import type { Measured } from './support/pdfPage/page'
import { type Figure, median } from './support/serve'

const rounds = 7

/** The PDF of 500 rows in 20 categories, beside what the generator alone needs for the same document. */
export async function run(): Promise<Figure[]> {
  const outDir = mkdtempSync(join(tmpdir(), 'pdf-bench-'))
  const config = {
    configFile: false as const,
    root: `${root}/app/bench/support/pdfPage`,
    logLevel: 'error' as const,
    resolve: { alias: { '@': `${root}/app/src` } },
    worker: { format: 'es' as const },
    build: {
      outDir,
      emptyOutDir: true,
      rolldownOptions: {
        input: `${root}/app/bench/support/pdfPage/page.ts`,
        output: { entryFileNames: 'page.js' },
      },
    },
    preview: { port: 4186, host: '127.0.0.1' },
  }
  await build(config)
  writeFileSync(join(outDir, 'index.html'), '<script type="module" src="/page.js"></script>')
  const server = await preview(config)
  const browser = await chromium.launch({ executablePath: findBrowser() })
  try {
    const page = await browser.newPage()
    await page.goto(server.resolvedUrls?.local[0] ?? '')
    const measure = (name: 'wholeExport' | 'generatorAlone') => page.evaluate<Measured>(`${name}()`)
    const whole: Measured[] = []
    const alone: Measured[] = []
    for (let round = 0; round < rounds; round++) {
      whole.push(await measure('wholeExport'))
      alone.push(await measure('generatorAlone'))
    }
    const time = median(whole.map(({ duration }) => duration))
    return [
      { name: '500 rows as a PDF', value: time, unit: 'ms' },
      {
        name: 'against the generator alone',
        value: time / median(alone.map(({ duration }) => duration)),
        unit: 'times',
        target: 1.2,
      },
      {
        name: 'longest pause of the page meanwhile',
        value: median(whole.map(({ pause }) => pause)),
        unit: 'ms',
        target: 50,
      },
    ]
  } finally {
    await browser.close()
    await server.close()
    rmSync(outDir, { recursive: true })
  }
}
