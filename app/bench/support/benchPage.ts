/*
 * Builds a small page from one folder, serves it from a temporary directory and hands it to a
 * measurement in a browser. withBenchPage rests on serveBenchPage, whose caller has to call close,
 * since that stops the server and removes the directory.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from '@playwright/test'
import { build, type PluginOption, preview } from 'vite'
import { findFreePort } from '../../../tools/findFreePort.mjs'
import { findBrowser, root } from '../../../tools/setup.mjs'

/** Bundles `bench/support/<folder>/page.ts` like the application and serves it. */
export async function serveBenchPage(
  folder: string,
  plugins: PluginOption[] = [],
): Promise<{ address: string; close: () => Promise<void> }> {
  const outDir = mkdtempSync(join(tmpdir(), 'bench-'))
  // With configFile off, Vite reads no configuration from disk, so the aliases have to be given
  // here.
  const config = {
    configFile: false as const,
    root: `${root}/app/bench/support/${folder}`,
    logLevel: 'error' as const,
    plugins,
    resolve: { alias: { '@common': `${root}/common`, '@': `${root}/app/src` } },
    worker: { format: 'es' as const },
    build: {
      outDir,
      emptyOutDir: true,
      rolldownOptions: {
        input: `${root}/app/bench/support/${folder}/page.ts`,
        output: { entryFileNames: 'page.js' },
      },
    },
    preview: { port: await findFreePort(), host: '127.0.0.1' },
  }
  await build(config)
  // Written after the build, because emptyOutDir clears the directory. The entry is a script
  // without a page of its own, and its fixed name page.js is what this line relies on.
  writeFileSync(join(outDir, 'index.html'), '<script type="module" src="/page.js"></script>')
  const server = await preview(config)
  return {
    address: server.resolvedUrls?.local[0] ?? '',
    async close() {
      await server.close()
      rmSync(outDir, { recursive: true })
    },
  }
}

/** Opens such a page in a browser. */
export async function withBenchPage<T>(
  folder: string,
  measure: (page: Page, address: string) => Promise<T>,
  plugins?: PluginOption[],
): Promise<T> {
  const { address, close } = await serveBenchPage(folder, plugins)
  const browser = await chromium.launch({ executablePath: findBrowser() })
  try {
    const page = await browser.newPage()
    await page.goto(address)
    return await measure(page, address)
  } finally {
    await browser.close()
    await close()
  }
}
