import { test as base } from '@playwright/test'

export * from '@playwright/test'

/** As Playwright's, but closes the browsers of further people, too: their pages would go on syncing beside all later tests. */
export const test = base.extend<{ sendsPeopleHome: undefined }>({
  sendsPeopleHome: [
    async ({ browser }, use) => {
      await use(undefined)
      await Promise.all(browser.contexts().map((context) => context.close()))
    },
    { auto: true },
  ],
})
