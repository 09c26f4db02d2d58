import type { LaunchOptions } from '@playwright/test'
import { findBrowser } from '../../../tools/setup.mjs'

/** For tests that need notifications: the lighter browser of all others shows none. */
export const wholeBrowser = {
  launchOptions: (
    { launchOptions }: { launchOptions: LaunchOptions },
    use: (options: LaunchOptions) => Promise<void>,
  ) => use({ ...launchOptions, executablePath: findBrowser() }),
}
