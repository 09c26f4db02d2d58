import { expect, test } from '@playwright/test'

test('opens on the dashboard, and calls nothing that nobody named', async ({ page, baseURL }) => {
  const answer = await page.goto('/')
  await expect(page).toHaveTitle(/Kelvora/)
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible()
  expect(answer?.headers()['content-security-policy']).toContain("frame-ancestors 'self'")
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
