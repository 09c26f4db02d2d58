import { randomUUID } from 'node:crypto'
import { type Browser, expect, type Page } from '@playwright/test'
import { sampleState } from '../../test/sampleState'
import { createAccount } from './account'
import { seedState } from './seed'

/** Somebody with an account and a browser of their own. */
export async function arrive(
  browser: Browser,
  baseURL: string | undefined,
  account = createAccount(new URL(baseURL ?? '').origin),
) {
  const { email, signIn } = await account
  const context = await browser.newContext({
    baseURL,
    locale: 'en-US',
    serviceWorkers: 'block',
    reducedMotion: 'reduce',
  })
  await signIn(context)
  await context.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  return { page: await context.newPage(), email }
}

/** Shares the open project. */
export async function invite(owner: Page, email: string, role?: 'Viewer') {
  await owner.getByRole('button', { name: 'Share', exact: true }).click()
  await owner.getByRole('textbox', { name: 'Email address' }).fill(email)
  if (role) {
    await owner.getByRole('combobox', { name: 'Role' }).click()
    await owner.getByRole('option', { name: role }).click()
  }
  await owner.getByRole('button', { name: 'Invite' }).click()
  await expect(owner.locator('.share-people')).toContainText(email)
  await owner.getByRole('button', { name: 'Done' }).click()
}

/** Takes the invitation that waits, and goes on to a page. */
export async function accept(person: Page, address: string) {
  await person.goto('/')
  await person.getByRole('button', { name: 'Accept' }).click()
  await expect(person).toHaveURL(/\/project\//)
  await person.goto(address)
}

/** Brings a project that can be shared, and answers its address: on the server an id stays its first owner's. */
export async function bringProject(page: Page): Promise<string> {
  const { projects, ...state } = sampleState(1)
  const id = randomUUID()
  await seedState(page, { ...state, projects: projects?.map((project) => ({ ...project, id, slug: id })) })
  return `/project/${id}`
}
