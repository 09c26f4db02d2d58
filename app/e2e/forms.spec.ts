import { expect, test } from './support/test'

test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

test('a form keeps what was typed, through Back and a reload, until somebody discards it', async ({
  page,
}) => {
  await page.goto('/contacts')
  const create = page.getByRole('button', { name: 'New contact' }).last()
  const form = page.getByRole('dialog', { name: 'New contact' })
  const name = page.getByRole('textbox', { name: 'Name', exact: true })
  await create.tap()
  await name.fill('Neele Paulsen')
  await page.goBack()
  await page.getByRole('button', { name: 'Keep editing' }).tap()
  await expect(name).toHaveValue('Neele Paulsen')

  await page.reload()
  await create.tap()
  await expect(name).toHaveValue('Neele Paulsen')
  await page.goBack()
  await page.getByRole('button', { name: 'Discard' }).tap()
  await expect(form).toHaveCount(0)
  await expect(page).toHaveURL(/contacts/)

  // Without anything typed, Back just closes it.
  await create.tap()
  await expect(name).toHaveValue('')
  await page.goBack()
  await expect(form).toHaveCount(0)
  await expect(page).toHaveURL(/contacts/)
})
