/*
 * Loads the captcha page with a fake captcha script and reads the address by which it hands its
 * outcome to the phone shell. Each call of open picks what the fake does, loads the page anew and
 * returns the one address that was asked for.
 */
import { expect, test } from './support/test'

// The test's server has no captcha set up, and so forbids its script.
test.use({ bypassCSP: true })

/**
 * Stands in for the captcha's own script: rendering runs the given outcome at once, and the last
 * line calls the page's global callback, as a finished load would.
 */
const captcha = (outcome: string) => `
  window.turnstile = { render: (place, options) => { ${outcome} } }
  window.onloadTurnstileCallback()`

test('hands one answer back to the phone shell, with the number of its question', async ({ page }) => {
  const answers: string[] = []
  const devtools = await page.context().newCDPSession(page)
  await devtools.send('Page.enable')
  // No page loads from an app's own scheme, so the request to navigate is observed through the
  // DevTools protocol instead.
  devtools.on('Page.frameRequestedNavigation', ({ url }) => {
    if (url.startsWith('kelvora:')) answers.push(url)
  })
  await page.route('**/api/config', (route) => route.fulfill({ json: { captchaSiteKey: 'key' } }))
  const open = async (query: string, outcome: string) => {
    // Emptied in place, because the listener above keeps pushing into this same array.
    answers.length = 0
    await page.unroute('https://challenges.cloudflare.com/**')
    await page.route('https://challenges.cloudflare.com/**', (route) =>
      route.fulfill({ contentType: 'text/javascript', body: captcha(outcome) }),
    )
    await page.goto(`/turnstile.html${query}`)
    await expect.poll(() => answers.length).toBe(1)
    return answers[0]
  }

  // The token is percent-encoded, while the question's number loses what isn't allowed in it: the
  // dollar sign and the space of abc$ def are dropped.
  expect(await open('?s=abc$%20def', "options.callback('a+b/c')")).toBe(
    'kelvora://turnstile?token=a%2Bb%2Fc&s=abcdef',
  )
  // The answer that follows the error must not be sent as a second one. Without a number in the
  // query, none is handed back.
  expect(await open('', "options['error-callback'](); options.callback('late')")).toBe(
    'kelvora://turnstile?error=error',
  )
  await expect(page.getByRole('alert')).toHaveText('Verification failed (error). Tap to try again.')
  // A number of 70 characters is cut to 64, and an exception while rendering is reported like any
  // other failure.
  expect(await open(`?s=${'x'.repeat(70)}`, "throw new Error('no room')")).toBe(
    `kelvora://turnstile?error=render&s=${'x'.repeat(64)}`,
  )
  await expect(page.getByRole('button', { name: 'Try again' })).toBeVisible()
})
