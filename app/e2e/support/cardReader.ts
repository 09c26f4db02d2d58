import { mkdirSync, mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { chromium, type Page } from '@playwright/test'
import { findHeadlessShell } from '../../../tools/setup.mjs'
import { serveBenchPage } from '../../bench/support/benchPage'
import type { CopyTools } from '../../bench/support/copyPage/page'
import type { watchPauses } from '../../bench/support/watchPauses'

declare global {
  interface Window {
    tools: CopyTools
    watchPauses: typeof watchPauses
  }
}

/** The whole browser asks whether a page may write to a folder, and nobody can answer in a test. */
export const headlessShell = findHeadlessShell()

/**
 * A computer with drives and a card reader, whose browser can be killed and opened again. It shows the page at an
 * address, else a bare one with the parts that copy.
 */
export async function startCardReader(address?: string) {
  const folder = mkdtempSync(join(tmpdir(), 'card-reader-'))
  const site = address ? { address, close: async () => {} } : await serveBenchPage('copyPage')
  const pathOf = (name: string) => join(folder, name)
  const openBrowser = () =>
    chromium.launchPersistentContext(pathOf('profile'), {
      executablePath: headlessShell,
      args: ['--enable-experimental-web-platform-features'],
    })
  let browser = await openBrowser()
  const openPage = async () => {
    const page = await browser.newPage()
    await page.goto(site.address)
    return page
  }
  return {
    pathOf,
    plug(name: string): string {
      mkdirSync(pathOf(name), { recursive: true })
      return pathOf(name)
    },
    openPage,
    /** As when the battery is empty: nothing can be tidied up. */
    async kill(page: Page): Promise<Page> {
      const session = await browser.browser()?.newBrowserCDPSession()
      await Promise.all([
        new Promise((resolve) => browser.once('close', resolve)),
        session?.send('Browser.crash').catch(() => {}) ?? page.close(),
      ])
      browser = await openBrowser()
      return openPage()
    },
    async stop() {
      await browser.close()
      await site.close()
      rmSync(folder, { recursive: true, force: true })
    },
  }
}

/** Pickers can't be driven, but folders can be dropped. */
export async function dropFolders(page: Page, files: string[]): Promise<void> {
  const session = await page.context().newCDPSession(page)
  const data = { items: [], files, dragOperationsMask: 1 }
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
    await session.send('Input.dispatchDragEvent', { type, x: 100, y: 100, data })
  await session.detach()
}

/** The next times that somebody is asked for a folder, these are the answers. */
export async function answerPicker(page: Page, folders: string[]): Promise<void> {
  await page.evaluate(() => {
    const stop = (event: Event) => {
      event.preventDefault()
      event.stopPropagation()
    }
    const handles = new Promise<FileSystemHandle[]>((resolve) => {
      window.addEventListener('dragover', stop, true)
      window.addEventListener(
        'drop',
        (event) => {
          stop(event)
          window.removeEventListener('dragover', stop, true)
          const items = [...(event.dataTransfer?.items ?? [])] as (DataTransferItem & {
            getAsFileSystemHandle(): Promise<FileSystemHandle>
          })[]
          resolve(Promise.all(items.map((item) => item.getAsFileSystemHandle())))
        },
        { capture: true, once: true },
      )
    })
    Object.assign(window, { showDirectoryPicker: async () => (await handles).shift() })
  })
  await dropFolders(page, folders)
}
