/*
 * Opens the application under poor conditions, such as code files that fail or come late, a
 * storage that stays silent or no network, and checks what a visitor sees and can still do.
 * Further tests walk a newcomer on a phone from an empty start to a finished PDF or a returned
 * rental. Routes and init scripts are set up before the navigation they are meant for, since they
 * don't reach back to a page that has already loaded. Where a test waits for a request, a failure
 * or a download, the waiting begins before the step that causes it, so that a quick event is not
 * missed.
 */
import { createAccount } from './support/account'
import { expect, type Page, test } from './support/test'
import { waitForServiceWorker } from './support/waitForServiceWorker'

test('opens on the dashboard, and calls nothing that nobody named', async ({ page, baseURL }) => {
  const answer = await page.goto('/')
  await expect(page).toHaveTitle(/Kelvora/)
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
  // With this directive a browser lets only pages of the same origin show the application in a
  // frame.
  expect(answer?.headers()['content-security-policy']).toContain("frame-ancestors 'self'")
  // With `no-cors` another server need not give its permission, and an error status still counts
  // as an answer. So `false` means that the request itself was stopped.
  const canCall = (address: string) =>
    page.evaluate(
      (url) =>
        fetch(url, { mode: 'no-cors' }).then(
          () => true,
          () => false,
        ),
      address,
    )
  expect(await canCall(`${baseURL}version.json`)).toBe(true)
  // The same server under another name.
  expect(await canCall(`${baseURL?.replace('127.0.0.1', 'localhost')}version.json`)).toBe(false)
})

test('dialogs that are not on the device yet are missed by nobody but who asks for one', async ({ page }) => {
  await page.route('**/assets/dialogs-*.js', (route) => route.abort())
  // The property is set on `navigator` itself and hides the browser's own getter. The page
  // believes that it is offline, while its other files still load.
  await page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { get: () => false }))
  const isMissed = page.waitForEvent('requestfailed', (request) => request.url().includes('dialogs'))
  await page.goto('/')
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
  // Only once the early request has failed does a count of no alerts mean anything. Before that
  // the page would be quiet anyway.
  await isMissed
  await expect(page.getByRole('alert')).toHaveCount(0)
  // The shortcut asks for one of the missing dialogs, so this time somebody is waiting and has to
  // be told.
  await page.keyboard.press('Control+k')
  await expect(page.getByRole('alert')).toHaveText(/This is not on this device yet/)
  await page.getByRole('alert').getByRole('button', { name: 'Close' }).click()
  await expect(page.getByRole('alert')).toHaveCount(0)
})

test('whoever loses the network on a first visit keeps the page, and syncs once it is back', async ({
  page,
  context,
  baseURL,
}) => {
  await (await createAccount(new URL(baseURL ?? '').origin)).signIn(context)
  const missing = /\/assets\/(SyncAttention|startTasks)-[^/]+\.js$/
  await page.route(missing, (route) => route.abort())
  // The getter looks for `isBack` whenever it is read, so setting that one property later turns
  // the page online without a reload.
  await page.addInitScript(() =>
    Object.defineProperty(navigator, 'onLine', { get: () => 'isBack' in window }),
  )
  const isMissed = page.waitForEvent('requestfailed', (request) => request.url().includes('startTasks'))
  await page.goto('/')
  await isMissed
  // A link inside the application shows that the page still works after the failed files, which a
  // fresh `goto` would not prove.
  await page.getByRole('link', { name: 'Templates' }).click()
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Templates')
  // The block goes first, then the flag, then the event. Whatever listens for `online` may at once
  // read `navigator.onLine` and ask for the files again, and would fail if either were still as
  // before.
  await page.unroute(missing)
  await page.evaluate(() => {
    Object.assign(window, { isBack: true })
    window.dispatchEvent(new Event('online'))
  })
  await expect(page.getByTestId('sync-status-badge')).toContainText('Synced')
})

/** The title also while the choices of a field are open. */
const heading = (page: Page) => page.getByRole('heading', { level: 1, includeHidden: true })

/**
 * Makes a project through the dialog and returns once the badge says that it is saved. Callers
 * reload right afterwards, and an earlier return could cost them the project.
 */
async function makeProject(page: Page, name: string) {
  await page.goto('/')
  await page.getByRole('button', { name: 'New Project' }).click()
  await page.getByRole('dialog').getByLabel('Name').fill(name)
  await page.getByRole('button', { name: 'Create project' }).click()
  await expect(heading(page)).toContainText(name) // until then the mark tells of what was before
  await expect(page.getByTestId('sync-status-badge')).toContainText('Saved')
}

test('one more camera counts with the first click, also right after the last day was typed', async ({
  page,
}) => {
  await page.goto('/')
  await page.getByRole('button', { name: 'New Project' }).click()
  const form = page.getByRole('dialog')
  await form.getByLabel('First shooting day').fill('14.12.')
  // `fill` leaves the focus in this field, so the click on the button is also what leaves it. That
  // one click must still take the cameras to 2. Both ends count as shooting days: the 14th, 15th
  // and 16th make 3 days.
  await form.getByLabel('Last shooting day').fill('16.12.')
  await form.getByRole('button', { name: 'One more' }).click()
  await expect(form.getByRole('spinbutton', { name: 'Cameras' })).toHaveValue('2')
  await expect(form.getByText('3 days')).toBeVisible()
})

test('what is typed while a form is still loading gets there whole, each text into its field', async ({
  page,
}) => {
  // The form's code is held back for 800 ms. The four texts for the invoice have 13 + 13 + 5 + 7 =
  // 38 characters at 10 ms each, about 380 ms, so much of the typing happens before there is a
  // field to take it.
  await page.route(/assets\/(NewProject|[^/]*Invoice)[^/]*\.js$/, async (route) => {
    await new Promise((resolve) => setTimeout(resolve, 800))
    await route.continue()
  })
  // The words Tab and Enter are pressed as keys and everything else is typed, character by
  // character. A field could therefore not be given the text "Tab" or "Enter" this way.
  const type = async (...parts: string[]) => {
    for (const part of parts) {
      if (['Tab', 'Enter'].includes(part)) await page.keyboard.press(part)
      else await page.keyboard.type(part, { delay: 10 })
    }
  }
  await page.goto('/accounting')
  await page.getByRole('button', { name: 'New invoice' }).click()
  await type('Fjordlys Film', 'Tab', 'Speicherweg 8', 'Enter', '20457', 'Tab', 'Hamburg')
  await expect(page.getByLabel('City')).toHaveValue('Hamburg')
  await expect(page.getByLabel('Postal code')).toHaveValue('20457')
  await expect(page.getByLabel('Street and number')).toHaveValue('Speicherweg 8')
  await expect(page.getByLabel('Name or company')).toHaveValue('Fjordlys Film')

  await page.goto('/')
  await page.getByRole('button', { name: 'New Project' }).click()
  // Two Tabs in a row pass over one field and leave it as it is. Enter in the last field has to
  // send the form, though all of this was typed while its code was held back.
  await type('Gold day', 'Tab', 'Tilda Arens', 'Tab', 'Tab', '14.12.', 'Enter') // G and D alone would lead to the dashboard
  await expect(page).toHaveURL(/\/project\//)
  await expect(heading(page)).toContainText('Gold day')
  await expect(page.getByText('Tilda Arens').first()).toBeVisible()
})

test('a browser that never answers for its storage is named, and keeps nobody at the first picture', async ({
  page,
}) => {
  await page.addInitScript(() => {
    // The returned object passes for an open request, but nothing ever fires an event on it.
    // Neither success nor error arrives, which is harder to notice than a failure and can only be
    // told by waiting.
    IDBFactory.prototype.open = () => Object.setPrototypeOf(new EventTarget(), IDBOpenDBRequest.prototype)
  })
  await page.goto('/')
  await expect(page.getByRole('alert')).toContainText('Close all other windows of Kelvora')
})

test('a browser is not blamed for code that is still on its way', async ({ page }) => {
  await makeProject(page, 'First day')
  // `arrive` is a gate in the hands of the test: the route holds the file until it is called. The
  // empty function only serves until the promise puts its own `resolve` there.
  let arrive = () => {}
  const arrival = new Promise<void>((resolve) => {
    arrive = resolve
  })
  await page.route('**/assets/openSavedState-*.js', async (route) => {
    await arrival
    await route.continue()
  })
  // The clock is installed before the reload, so that timers the page sets while starting obey it.
  await page.clock.install()
  const request = page.waitForRequest(/openSavedState/)
  // `commit` returns as soon as the new document begins to arrive. Waiting for the page to finish
  // loading could mean waiting for the very file that is held back.
  await page.reload({ waitUntil: 'commit' })
  await request
  // For the page's timers eleven seconds go by at once. The request is already out by then, so a
  // timer that was started along with it would have run off. The pause that follows is in real
  // time.
  await page.clock.fastForward(11_000)
  await page.waitForTimeout(2000) // The words would have to be loaded first.
  await expect(page.getByRole('alert')).toHaveCount(0)
  arrive()
  await expect(page.getByRole('heading', { level: 1 })).toContainText('First day')
})

test('data that can’t be opened yet is safe, and opens with the network', async ({ page }) => {
  await makeProject(page, 'First day')
  const opener = '**/assets/openSavedState-*.js'
  await page.route(opener, (route) => route.abort())
  await page.reload()
  // The failed file has to be reported as a matter of the network: the data is there, and no talk
  // of an update may frighten anybody into clearing it.
  await expect(page.getByRole('alert')).toContainText('Your data is safe')
  await expect(page.getByText('Kelvora has to be updated')).toHaveCount(0)
  await page.unroute(opener)
  // The block is gone and the event alone has to bring the project back, as the test does not
  // reload again.
  await page.evaluate(() => window.dispatchEvent(new Event('online')))
  await expect(page.getByRole('heading', { level: 1 })).toContainText('First day')
})

test.describe('with the copy for use without a network', () => {
  // A reload without a network can only be answered by a worker, so this group lets them register.
  test.use({ serviceWorkers: 'allow' })

  test('a project of the first visit opens as soon as the worker stands', async ({ page, context }) => {
    await makeProject(page, 'First day')
    // `ready` settles when a worker is active. Going offline sooner could leave the reload with
    // nobody to answer it. The registration itself is of no use to the test, so nothing is
    // returned.
    await page.evaluate(() => navigator.serviceWorker.ready.then(() => undefined))
    await context.setOffline(true)
    await page.reload()
    await expect(page.getByRole('heading', { level: 1 })).toContainText('First day')
  })
})

test.describe('on a phone', () => {
  // `tap` needs a context with touch and throws without `hasTouch`.
  test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

  test('the page stays when the list of all others is not on the device yet', async ({ page }) => {
    // The file behind the More button can't load, and the page takes itself for offline. The
    // message must be all that happens: once it is closed, the dashboard is still there.
    await page.route('**/assets/MoreSheet-*.js', (route) => route.abort())
    await page.addInitScript(() => Object.defineProperty(navigator, 'onLine', { get: () => false }))
    await page.goto('/')
    await page.getByRole('button', { name: 'More', exact: true }).tap()
    await page.getByRole('alert').getByRole('button', { name: 'Close' }).tap()
    await expect(page.getByRole('alert')).toHaveCount(0)
    await expect(page.getByRole('heading', { level: 1 })).toHaveText('Dashboard')
  })

  /** Headless browsers offer to share files, or to ask for their place, and then never do. */
  const saveFiles = (page: Page) =>
    page.addInitScript(() => {
      // Each property is deleted from the object that carries it, the picker from `window` and
      // `canShare` from the prototype. With both gone a PDF arrives as a download, which the tests
      // can wait for. This has to be called before `goto`.
      Reflect.deleteProperty(window, 'showSaveFilePicker')
      Reflect.deleteProperty(Navigator.prototype, 'canShare')
    })

  test('a newcomer taps five times to the PDF of a gear list', async ({ page }) => {
    await saveFiles(page)
    await page.goto('/')
    await page.getByRole('button', { name: 'New Project' }).tap()
    // Nothing is tapped before typing, so the text arrives only if the dialog has put the focus
    // into the name field by itself.
    await page.keyboard.type('Gold day')
    await page.getByRole('button', { name: 'Create project' }).tap()
    // The new project has to open with the cursor in the camera field and its choices showing,
    // which saves the newcomer a tap before the option.
    await expect(page.getByRole('combobox', { name: 'Camera', exact: true })).toBeFocused()
    await page.getByRole('option', { name: /Mini LF/ }).tap()
    await page.getByRole('button', { name: 'Export gear list' }).tap()
    const download = page.waitForEvent('download')
    await page.getByRole('button', { name: 'Export PDF' }).tap()
    expect((await download).suggestedFilename()).toMatch(/^Gold day.*\.pdf$/)
  })

  // The same walk is done twice, as two tests. An account must not add a step, and shows only in
  // the Send button that is expected after finalizing.
  for (const hasAccount of [false, true]) {
    test(`a newcomer ${hasAccount ? 'with' : 'without'} an account taps nine times to the PDF of an invoice`, async ({
      page,
      context,
      baseURL,
    }) => {
      if (hasAccount) await (await createAccount(new URL(baseURL ?? '').origin)).signIn(context)
      // Labels are matched exactly, and the fields are filled in the order in which the object
      // names them.
      const fill = async (texts: Record<string, string>) => {
        for (const [label, text] of Object.entries(texts))
          await page.getByLabel(label, { exact: true }).fill(text)
      }
      const tap = (name: string) => page.getByRole('button', { name, exact: true }).tap()
      await saveFiles(page)
      await page.goto('/')
      await tap('More')
      await page.getByRole('link', { name: 'Accounting' }).tap()
      await tap('New invoice')
      await expect(page.getByLabel('Name or company')).toBeFocused()
      await page.keyboard.type('Fjordlys Film')
      await page.keyboard.press('Enter')
      await expect(page.getByLabel('Street and number')).toBeFocused()
      // Enter leads from field to field: from the street to the postal code, and from there to the
      // city.
      for (const text of ['Speicherweg 8', '20457']) {
        await page.keyboard.type(text)
        await page.keyboard.press('Enter')
      }
      await expect(page.getByLabel('City')).toBeFocused()
      await page.keyboard.type('Hamburg')
      await tap('Done')
      await expect(page.getByLabel('Description')).toBeFocused()
      await page.keyboard.type('Shooting days')
      await fill({ Quantity: '3', 'Net price €': '480' })
      await tap('Done')
      // The line is made of the quantity 3 and the net price 480, with days as its unit though
      // nobody typed one.
      await expect(page.getByText('3 days × 480.00')).toBeVisible()
      await tap('Finalize')
      await fill({ 'Service from': '2026-03-02' })
      // The last day follows from the first and the quantity: three days from 2 March are the 2nd,
      // 3rd and 4th.
      await expect(page.getByLabel('to', { exact: true })).toHaveValue('2026-03-04')
      await page.getByLabel('Your name or that of your business').focus()
      // Five texts and five Enters fill the sender's fields in turn and end at the IBAN. That one
      // stays empty, so an invoice can be finalized without it.
      for (const text of ['Mira Vehling', 'Lindenhof 3', '24103', 'Kiel', '20/418/07263']) {
        await page.keyboard.type(text)
        await page.keyboard.press('Enter')
      }
      await expect(page.getByLabel('IBAN')).toBeFocused()
      // The button is looked for inside the dialog, because the one that opened it has the same
      // name.
      await page.getByRole('dialog').getByRole('button', { name: 'Finalize' }).tap()
      if (hasAccount) await expect(page.getByRole('button', { name: 'Send', exact: true })).toBeVisible()
      const download = page.waitForEvent('download')
      await tap('Export PDF')
      expect((await download).suggestedFilename()).toMatch(/\.pdf$/)
    })
  }

  test('a newcomer takes gear out and back with twelve taps', async ({ page }) => {
    const tap = (name: string) => page.getByRole('button', { name, exact: true }).tap()
    await page.goto('/owned-gear')
    await tap('Add gear')
    await page.keyboard.type('Skerra 7')
    await tap('Save')
    await page.goto('/subrentals')
    await page.getByTestId('empty-state-action').tap()
    await expect(page.getByLabel('Name or company')).toBeFocused()
    await page.keyboard.type('Nordufer Film')
    await page.keyboard.press('Enter')
    await expect(page.getByRole('combobox', { name: /^Add gear/ })).toBeFocused()
    // The name is typed in small letters and without its number, and still has to find Skerra 7.
    await page.keyboard.type('skerra')
    await page.getByRole('option', { name: /^Skerra 7/ }).tap()
    await tap('Next')
    await page.getByRole('radio', { name: '3 days' }).tap()
    await tap('Save sub-rental')
    // No price was entered anywhere on this walk, so the three days are shown at 0.00 and the
    // rental can be saved all the same.
    await expect(page.getByText('3 days at 0.00')).toBeVisible()
    // The order is that of a real rental: out, delivery signed off, back, return signed off. A tap
    // waits for its button, so a step begins once the page offers it.
    for (const name of ['Hand over gear', 'Finalize delivery', 'Take back', 'Finalize return'])
      await tap(name)
    await expect(page.getByRole('button', { name: /^Status/ })).toHaveText('Returned')
  })

  test('a newcomer lends gear from its own page, and takes it back there', async ({ page }) => {
    const tap = (name: string) => page.getByRole('button', { name, exact: true }).tap()
    await page.goto('/owned-gear')
    await tap('Add gear')
    await page.keyboard.type('Skerra 7')
    await tap('Save')
    const lend = page.getByRole('link', { name: 'Lend', exact: true })
    const renter = page.getByLabel('Name or company')
    // The form is left once by its own button and once by the browser's way back. Both have to end
    // at the same device in the list, ready to be lent again.
    for (const leave of [() => tap('Cancel'), () => page.goBack()]) {
      await lend.tap()
      await expect(renter).toBeFocused()
      await leave()
      await expect(page, 'the device is there again').toHaveURL(/owned-gear\?focus=gear/)
      await page.waitForTimeout(700) // Sooner it would be the second tap of a double one.
    }
    await lend.tap()
    await expect(renter).toBeFocused()
    await page.keyboard.type('Nordufer Film')
    await page.keyboard.press('Enter')
    await page.getByRole('radio', { name: '3 days' }).tap()
    await expect(page.getByRole('dialog', { name: 'Lend Skerra 7' })).toBeVisible()
    await tap('Save')
    // After saving, the rental's details take the place of the form, and the reload checks that
    // the address now leads to them.
    const details = page.getByRole('dialog', { name: 'Nordufer Film' })
    await expect(details).toContainText('Skerra 7')
    await page.reload()
    await expect(details, 'the form does not come back').toContainText('3 days at 0.00')
    for (const name of ['Hand over gear', 'Finalize delivery']) await tap(name)
    await page.goto('/owned-gear')
    await page.getByRole('row', { name: /Skerra 7/ }).tap()
    await page.getByRole('link', { name: 'Take back', exact: true }).tap()
    await tap('Finalize return')
    await expect(page.getByRole('button', { name: /^Status/ })).toHaveText('Returned')
    await page.goto('/owned-gear')
    await page.getByRole('row', { name: /Skerra 7/ }).tap()
    // The Lend link is back once the gear has been returned, so the device counts as free again.
    await expect(lend).toBeVisible()
  })
})

test.describe('in German', () => {
  test.use({ locale: 'de-DE', serviceWorkers: 'allow' })

  test('never shows English first, on a slow network or on none', async ({ page, context }) => {
    await page.addInitScript(() => {
      // Looks at the page in every frame from its very start, when there may be no body yet. The
      // mark it sets on the root element stays after the text has changed, so English words that
      // showed for a moment are still found later. Once the mark is set, the watching ends.
      const watch = () => {
        if (document.body?.textContent.includes('Device Library'))
          document.documentElement.dataset.english = ''
        else requestAnimationFrame(watch)
      }
      watch()
    })
    const expectGerman = async () => {
      await expect(page.getByRole('heading', { level: 1 })).toHaveText(/Gerätebibliothek/)
      await expect(page.locator('html[data-english]')).toHaveCount(0)
    }
    await page.route('**/assets/de-*.json', async (route) => {
      // The German texts come 700 ms late, which is ample time for the heading to appear in the
      // wrong language if the page did not wait.
      await new Promise((resolve) => setTimeout(resolve, 700))
      await route.continue()
    })
    await page.goto('/device-library')
    await expectGerman()
    await waitForServiceWorker(page)
    await context.setOffline(true)
    // The init script runs again in the reloaded document, which starts without a mark, so this
    // second look stands for itself.
    await page.reload()
    await expectGerman()
  })
})
