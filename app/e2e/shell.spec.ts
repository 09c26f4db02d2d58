/*
 * Checks the frame around the pages: opening offline, keyboard focus, the layout on a phone,
 * accessibility in three themes, and what remains usable when code is missing or crashes. The
 * tests share no state beyond the phone's dimensions and the service worker setting. Service
 * workers are allowed for the file because the offline test depends on one, and blocked again in
 * the last group, where requests must reach the test's own routes.
 */
import { expectAccessible } from './support/expectAccessible'
import { expect, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test.use({ serviceWorkers: 'allow' })

const phone = { width: 390, height: 844 }

test('opens without a network after the first visit, at any address', async ({ page, context }) => {
  await page.goto('/')
  // Going offline before the worker is ready would leave nothing to answer the next navigation.
  await waitForServiceWorker(page)
  await context.setOffline(true)
  // An address that was not visited before, with an expense that does not exist. The application's
  // own message proves that it started and did not give way to the browser's error page.
  await page.goto('/accounting/expenses/some-expense?from=link')
  await expect(page.getByRole('heading', { name: 'This expense is not here' })).toBeVisible()
  await expect(page.getByText('Offline', { exact: true }).first()).toBeVisible()
})

test('shows where the keyboard is, from the skip link to the page', async ({ page }) => {
  await page.goto('/settings?section=appearance')
  await expect(page.getByRole('main')).toBeVisible()
  const seen: string[] = []
  // Forty steps are an upper limit. The walk ends sooner when the focus falls back to the body.
  for (let step = 0; step < 40; step++) {
    await page.keyboard.press('Tab')
    const focus = await page.evaluate(() => {
      const element = document.activeElement
      if (!(element instanceof HTMLElement) || element === document.body) return null
      const look = () => {
        const { boxShadow, outline } = getComputedStyle(element)
        return boxShadow + outline
      }
      const focused = look()
      // The mark is found by comparison: shadow and outline are read with focus and again without
      // it, and they must differ. The focus is then put back so that the next Tab goes on from the
      // same element.
      element.blur()
      const isMarked = look() !== focused
      element.focus()
      const { top, bottom } = element.getBoundingClientRect()
      return {
        name: element.getAttribute('aria-label') ?? element.textContent ?? '',
        isMarked,
        isInView: bottom > 0 && top < window.innerHeight,
      }
    })
    if (!focus) break
    expect(focus).toMatchObject({ isMarked: true, isInView: true })
    seen.push(focus.name)
  }
  expect(seen[0]).toBe('Skip to main content')
  expect(seen).toContain('Dashboard')

  await page.keyboard.press('Alt+1')
  await expect(page.locator('main')).toBeFocused()
})

test('on a phone no field that somebody goes on to lies below the bars', async ({ page }) => {
  await page.setViewportSize(phone)
  await page.goto('/settings/accounting/issuer')
  await page.getByLabel('Name of the business').focus()
  for (let step = 0; step < 20; step++) {
    await page.keyboard.press('Tab')
    const covered = await page.evaluate(() => {
      const field = document.activeElement
      // This text is not empty, so the test fails if the focus leaves the main area within the
      // twenty steps.
      if (!field?.closest('main')) return 'left the page'
      const { left, top, width, height } = field.getBoundingClientRect()
      // Asks what lies on top at the middle of the field. For one at left 20, top 700, 200 wide
      // and 40 high, that is the point 120, 720. If a bar is there, or the point is outside the
      // window, the field's name is returned and shows up in the failure.
      const onTop = document.elementFromPoint(left + width / 2, top + height / 2)
      return onTop?.closest('main') ? '' : field.getAttribute('aria-label') || field.id
    })
    expect(covered).toBe('')
  }
})

test('on a phone the settings of accounting lead back to where somebody came from', async ({ page }) => {
  await page.setViewportSize(phone)
  const back = page.getByRole('link', { name: 'Back' })
  // Opened directly, so there is no earlier page to return to, and the arrow has to climb to the
  // accounting settings and then to `/accounting`.
  await page.goto('/settings/accounting/issuer')
  await back.click()
  // The arrow leads on once the page is there.
  await expect(page.getByRole('link', { name: 'Numbering' })).toBeVisible()
  await back.click()
  await expect(page).toHaveURL('/accounting')
  // Here somebody came from the general settings, so the same arrow must lead back there,
  // including the `#accounting` part.
  await page.goto('/settings#accounting')
  await page.getByRole('link', { name: 'Business details' }).click()
  await expect(page).toHaveURL('/settings/accounting/issuer')
  await back.click()
  await expect(page).toHaveURL('/settings#accounting')
})

for (const theme of ['light', 'dark', 'pink']) {
  test(`the frame has no serious fault for assistive technology, ${theme}`, async ({ page }) => {
    // The theme is stored as JSON, so `dark` is saved with its quotation marks, and before the
    // application reads it.
    await page.addInitScript((name) => localStorage.setItem('kvr:theme', JSON.stringify(name)), theme)
    const more = page.getByRole('navigation', { name: 'Places' }).getByRole('button', { name: 'More' })
    await page.goto('/calendar')
    await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
    await expectAccessible(page)

    await page.setViewportSize(phone)
    await more.click()
    await expect(page.getByRole('dialog', { name: 'More' })).toBeVisible()
    // Colours measured in the middle of a fade would distort the contrast check. With no
    // animations the condition holds at once.
    await page.waitForFunction(() =>
      document.getAnimations().every(({ playState }) => playState !== 'running'),
    )
    await expectAccessible(page)
    await page.keyboard.press('Escape')
    await expect(page.getByRole('dialog')).toHaveCount(0)
    await expect(more).toBeFocused()

    await more.click()
    await page.getByRole('navigation', { name: 'Places' }).getByRole('link', { name: 'Dashboard' }).click()
    await expect(page.getByRole('dialog')).toHaveCount(0)
  })
}

test.describe('when a part of the application is broken', () => {
  test.use({ serviceWorkers: 'block' })
  // The middle part of the file name may change from build to build, so it is left open.
  const workspace = /\/assets\/WorkspaceRoute-[^/]+\.js$/

  test('a page whose code is missing says so, and the others still open', async ({ page }) => {
    let requests = 0
    await page.route(workspace, (route) => {
      requests++
      return route.fulfill({ status: 404 })
    })
    await page.goto('/project/some-project')
    await expect(page.getByRole('alert')).toContainText('This page could not be shown')
    expect(requests).toBeGreaterThan(1) // it was loaded anew once, in case of an update
    await page.getByRole('link', { name: 'Dashboard' }).first().click()
    await expect(page.getByRole('alert')).toHaveCount(0)
  })

  test('a page that crashes takes only itself down', async ({ page }) => {
    // Unlike in the test before, the module arrives and loads. It fails only when its component is
    // called.
    await page.route(workspace, (route) =>
      route.fulfill({
        contentType: 'text/javascript',
        body: 'export default function () { throw new Error("broken on purpose") }',
      }),
    )
    await page.goto('/project/some-project')
    await expect(page.getByRole('alert')).toContainText('Your data is safe')
    await page.getByRole('link', { name: 'Dashboard' }).first().click()
    await expect(page.getByRole('alert')).toHaveCount(0)
  })

  // The media query decides where the crash happens, because each of these parts asks for a
  // different one.
  for (const [part, query] of [
    ['frame', 'min-width'],
    ['application', 'prefers-color-scheme'],
  ] as const) {
    test(`nobody is locked out of their data when the whole ${part} crashes`, async ({ page }) => {
      await page.addInitScript((broken) => {
        Reflect.deleteProperty(window, 'showSaveFilePicker') // without it the file is downloaded
        const { matchMedia } = window
        // Queries without the chosen text go to the real function, which has to be called with
        // `window` as its `this`.
        window.matchMedia = (text) => {
          if (text.includes(broken)) throw new Error('broken on purpose')
          return matchMedia.call(window, text)
        }
      }, query)
      await page.goto('/')
      await expect(page.getByRole('alert')).toContainText('Kelvora could not be shown')
      // The wait starts before the click and is awaited afterwards, so a fast download cannot slip
      // past.
      const download = page.waitForEvent('download')
      await page.getByRole('button', { name: 'Save backup' }).click()
      expect((await download).suggestedFilename()).toMatch(/\.zip$/)
    })
  }
})
