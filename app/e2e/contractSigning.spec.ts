/*
 * Plays contracts through a real browser, from the empty form to the exported PDF. A contract is
 * written, signed by the contractor, countersigned by the producer, then changed, and each step is
 * checked from the side of whoever waits for it. One test lets a stranger sign by link, the next
 * lets a member of the project sign in the application, and the last exports a seeded contract
 * that is already signed. The first two share the helpers that fill in the form and draw a
 * signature, so the postal code, name and rate set there are what the later checks look for.
 */
import { hashContract } from '../src/data/contracts/contractRules'
import { emptyParty } from '../src/data/contracts/emptyParty'
import type { Contract } from '../src/data/records/contracts'
import { sampleState } from '../test/sampleState'
import { createAccount } from './support/account'
import { expectAccessible } from './support/expectAccessible'
import { accept, arrive, bringProject, invite } from './support/people'
import { readPdf } from './support/readPdf'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

/**
 * Signs with one mouse stroke on the canvas. It expects the signature pad to be open already.
 */
async function draw(page: Page) {
  const pad = page.getByRole('group', { name: 'Signature' }).locator('canvas')
  // Mouse positions count from the corner of the viewport, so the pad has to be in view before it
  // is measured. A pad below the fold would give a place that the mouse cannot reach.
  await pad.scrollIntoViewIfNeeded()
  const box = await pad.boundingBox()
  if (!box) throw new Error('There is no place to sign')
  // With a pad at 100, 200 the stroke runs from 130, 240 to 220, 270. A canvas less than 120
  // pixels wide or 70 high would lose the end of it.
  await page.mouse.move(box.x + 30, box.y + 40)
  await page.mouse.down()
  // Five steps send moves in between, so the canvas gets a line to follow and not a single jump.
  await page.mouse.move(box.x + 120, box.y + 70, { steps: 5 })
  await page.mouse.up()
}

/** A draft with all that it needs. */
async function write(page: Page, { email, position }: { email: string; position: string }) {
  // A click on a locator that matches several buttons is an error in Playwright, hence the first
  // one.
  await page.getByRole('button', { name: 'New contract' }).first().click()
  await page.getByRole('menuitem', { name: 'Somebody else' }).click()
  const form = page.locator('.contract-form')
  await form.getByRole('group', { name: 'Producer / Employer' }).getByLabel('Name').fill('Mira Lind')
  // Both parties have a field called Name, so each is looked up inside its own group.
  const contractor = form.getByRole('group', { name: 'Contractor / Freelancer' })
  await contractor.getByLabel('Name').fill('Ivo Brandt')
  // The signer has to give this same postal code to open the link. Whoever changes it must change
  // the tests below too.
  await contractor.getByLabel('Postal code').fill('24103')
  await contractor.getByLabel('Email').fill(email)
  await form.getByLabel('Position').fill(position)
  await form.getByLabel('Day rate').fill('480')
}

test('a contract is signed on a phone without an account, and countersigned', async ({
  browser,
  baseURL,
}) => {
  // Triples the time limit of the test.
  test.slow() // two people
  const { page: sender } = await arrive(browser, baseURL)
  await seedState(sender, sampleState(1))
  await sender.goto('/project/kaltes-ufer?tab=contracts')
  await write(sender, { email: 'ivo@example.org', position: 'Gaffer' })
  await sender.getByRole('button', { name: 'Send for signature' }).click()
  // A locator is looked up anew at each use. That is why this one also finds the signature dialog
  // that the sender opens much later.
  const dialog = sender.getByRole('dialog')
  await expectAccessible(sender)
  await dialog.getByRole('button', { name: 'Create link' }).click()
  // The link is read while the dialog still shows it, as the next click closes the dialog.
  const address = await dialog.getByLabel('Link', { exact: true }).inputValue()
  await dialog.getByRole('button', { name: 'Done' }).click()
  const links = sender.getByRole('list', { name: 'Links to sign' })
  await expect(links).toContainText('Waits for the signature')

  // A new context shares no cookies or storage with the sender, so this phone knows nothing but
  // the link.
  const phone = await browser.newContext({
    viewport: { width: 390, height: 844 },
    hasTouch: true,
    isMobile: true,
  })
  const signer = await phone.newPage()
  await signer.goto(address)
  await expect(signer.getByRole('heading', { name: 'A contract for you' })).toBeVisible()
  // Before the postal code is given, the page must not tell whose contract it is.
  await expect(signer.getByText('Ivo Brandt')).toHaveCount(0)
  await expectAccessible(signer)
  // A wrong postal code comes first: 10115 is refused with an alert, and 24103 from the form then
  // opens the contract on the same page.
  await signer.getByLabel('Postal code of your address').fill('10115')
  await signer.getByRole('button', { name: 'Open contract' }).click()
  await expect(signer.getByRole('alert')).toContainText('That does not open the contract')
  await signer.getByLabel('Postal code of your address').fill('24103')
  await signer.getByRole('button', { name: 'Open contract' }).click()
  await expect(signer.locator('.contract-paper')).toContainText('Ivo Brandt')
  // This is the address that the sender entered for the contractor.
  await signer.getByLabel('Email address at which you got the link').fill('ivo@example.org')
  await draw(signer)
  await signer.getByText('I have read the contract and agree to it.').click()
  await expectAccessible(signer)
  await signer.getByRole('button', { name: 'Sign contract' }).click()
  await expect(signer.getByText('You have signed the contract')).toBeVisible()

  await sender.reload()
  await expect(links).toContainText('Signed')
  // Without the exact match the name would also fit every button that merely contains "sign", in
  // upper or lower case.
  await sender.getByRole('button', { name: 'Sign', exact: true }).click()
  await draw(sender)
  await dialog.getByRole('button', { name: 'Sign', exact: true }).click()
  await expect(sender.locator('.contract-editor > header')).toContainText('Fully Signed')

  // By the same link the signer finds both signatures.
  await signer.reload()
  await signer.getByLabel('Postal code of your address').fill('24103')
  await signer.getByRole('button', { name: 'Open contract' }).click()
  await expect(signer.getByText('Both sides have signed')).toBeVisible()
  // One picture for each signature.
  await expect(signer.locator('.contract-paper footer').getByRole('img')).toHaveCount(2)

  // The wait begins before the click and is awaited after it. Begun later, it could miss a quick
  // download.
  const file = sender.waitForEvent('download')
  await sender.getByRole('button', { name: 'Export contract' }).click()
  const paper = await readPdf(await file)
  for (const text of ['Kaltes Ufer', 'Mira Lind', 'Ivo Brandt', 'Gaffer']) expect(paper).toContain(text)

  // The first key of a new rate asks, and is no rate yet.
  const rate = sender.locator('.contract-form').getByLabel('Day rate')
  await rate.click()
  await sender.keyboard.press('5')
  await sender.getByRole('button', { name: 'Make it a draft' }).click()
  // The keyboard types into whatever has the focus, so the field must have it back first. The 5
  // that raised the question is dropped: the field still says 480, and typing 520 then replaces
  // that and does not make 480520.
  await expect(rate).toBeFocused()
  await expect(rate).toHaveValue('480')
  await sender.keyboard.type('520')
  await rate.blur()
  await expect(rate).toHaveValue('520')
  await expect(sender.locator('.contract-editor > header')).toContainText('Draft')

  // What the signer has signed stays theirs to read.
  await expect(async () => {
    // The change may take a while to reach the link, so the whole round is repeated until it
    // passes. Each reload asks for the postal code again, and the short limit of two seconds ends
    // a round that came too early.
    await signer.reload()
    await signer.getByLabel('Postal code of your address').fill('24103')
    await signer.getByRole('button', { name: 'Open contract' }).click()
    await expect(signer.getByText('The contract has changed')).toBeVisible({ timeout: 2000 })
  }).toPass()
  // The sender's form says 520 by now, while the signer's paper keeps the rate that was signed,
  // with both signatures.
  await expect(signer.locator('.contract-paper')).toContainText('480')
  await expect(signer.locator('.contract-paper footer').getByRole('img')).toHaveCount(2)
})

test('whoever plans the project too signs in the application, and has one timesheet on all devices', async ({
  browser,
  baseURL,
}) => {
  test.slow() // two people, one of them with two devices
  // One account goes to two calls of arrive, which makes crew and phone two devices of the same
  // person.
  const account = createAccount(new URL(baseURL ?? '').origin)
  const { page: owner } = await arrive(browser, baseURL)
  const { page: crew, email } = await arrive(browser, baseURL, account)
  const project = await bringProject(owner)
  await owner.goto(project)
  await invite(owner, email)
  // The invitation is accepted before the contract is written, so the contractor is already in the
  // project when it names their address.
  await accept(crew, '/')
  const { page: phone } = await arrive(browser, baseURL, account)
  await phone.goto('/')

  await owner.goto(`${project}?tab=contracts`)
  await write(owner, { email, position: 'Gaffer' })
  await owner.getByRole('button', { name: 'Ready to sign' }).click()
  const header = (page: Page) => page.locator('.contract-editor > header')
  // The first click opens the dialog, and the button of the same name inside it confirms the
  // drawing.
  const sign = async (page: Page) => {
    await page.getByRole('button', { name: 'Sign', exact: true }).click()
    await draw(page)
    await page.getByRole('dialog').getByRole('button', { name: 'Sign', exact: true }).click()
  }

  // The notice leads to the contract.
  await crew.getByRole('button', { name: /^Notifications, \d unread$/ }).click()
  await crew.getByText('A contract for Kaltes Ufer waits for you').click()
  await expect(crew.locator('.contract-paper')).toContainText('Ivo Brandt')
  // The contractor gets the paper to read but no form to change it.
  await expect(crew.locator('.contract-form')).toHaveCount(0)
  await expectAccessible(crew)
  await sign(crew)
  await expect(header(crew)).toContainText('Contractor Signed')

  // The owner's page is not reloaded here: the signature has to arrive by itself.
  await expect(header(owner)).toContainText('Contractor Signed')
  await sign(owner)
  await expect(header(owner)).toContainText('Fully Signed')
  await expect(crew.getByText('This contract is linked to a payroll timesheet.')).toBeVisible()
  await crew.getByRole('link', { name: 'Open timesheet' }).click()
  await expect(crew.getByRole('combobox', { name: 'Timesheet' })).toContainText('Kaltes Ufer')

  for (const page of [crew, phone]) {
    await page.goto('/time-tracking')
    const sheets = page.getByRole('combobox', { name: 'Timesheet' })
    await expect(sheets).toContainText('Kaltes Ufer')
    await sheets.click()
    // Exactly one option on either device. Two would mean that the contract had led to a second
    // timesheet for the same project.
    await expect(page.getByRole('option', { name: 'Kaltes Ufer' })).toHaveCount(1)
    await page.keyboard.press('Escape')
  }

  // Whoever signs anew reads at once what is new.
  const rate = owner.locator('.contract-form').getByLabel('Day rate')
  // As in the test above, a key in a signed contract raises the question first. The new rate is
  // filled in once the contract is a draft again.
  await rate.press('5')
  await owner.getByRole('button', { name: 'Make it a draft' }).click()
  await rate.fill('520')
  await owner.getByRole('button', { name: 'Ready to sign' }).click()
  await crew.goBack()
  await expect(crew.locator('.contract-changes')).toContainText('520.00 EUR')

  // What binds them stays readable, whatever becomes of the project.
  await owner.getByRole('button', { name: 'Share', exact: true }).click()
  // It takes two clicks on a button of this name before the project leaves the other device.
  await owner.getByRole('button', { name: 'Stop sharing' }).click()
  await owner.getByRole('button', { name: 'Stop sharing' }).click()
  await expect(crew.getByRole('heading', { name: 'This project is not on this device' })).toBeVisible()
  await expect(crew.locator('.contract-editor > header')).toContainText('Ivo Brandt')
  await expectAccessible(crew)
})

test('a signed contract has its PDF, whatever came as a picture of the signatures', async ({ page }) => {
  // Runs before the scripts of the page. Without the save picker the export arrives as a download,
  // which the test can catch, and not in a system dialog, which it cannot operate.
  await page.addInitScript(() => Reflect.deleteProperty(window, 'showSaveFilePicker'))
  const party = (name: string) => ({ ...emptyParty, name })
  const contract: Contract = {
    id: 'signed',
    projectId: 'kaltes-ufer',
    status: 'fully_signed',
    tariffId: '__none__',
    language: 'en',
    formData: {
      producer: party('Mira Lind'),
      contractor: party('Ivo Brandt'),
      subject: { projectName: 'Kaltes Ufer', position: 'Gaffer', isFreelancer: true, productionType: '' },
      duration: { startDate: '2027-03-01', endDate: '2027-03-02', daySchedule: [] },
      compensation: { dayRate: 480 },
    },
  }
  // The hash is taken before the signatures are added, and both signatures carry the same one.
  const contentHash = await hashContract(contract)
  const sign = (name: string, image: string) => ({
    name,
    image,
    signedAt: '2027-01-03T10:00:00Z',
    contentHash,
  })
  const webp = 'data:image/webp;base64,UklGRhoAAABXRUJQVlA4TA0AAAAvAAAAEAcQERGIiP4HAA=='
  // The two pictures differ in kind. One is labelled WebP, and the other claims to be a PNG but
  // has four base64 characters, which hold three bytes, fewer than the eight with which every PNG
  // starts.
  const signed = {
    ...contract,
    signatureProducer: sign('Mira Lind', webp),
    signatureContractor: sign('Ivo Brandt', 'data:image/png;base64,AAAA'),
  }
  await seedState(page, { ...sampleState(1), contracts: [signed] })
  await page.goto('/project/kaltes-ufer?tab=contracts')
  await page.getByRole('main').getByText('Ivo Brandt').first().click()
  const file = page.waitForEvent('download')
  await page.getByRole('button', { name: 'Export contract' }).click()
  // The start of the hash in the text shows that the PDF was written to the end in spite of these
  // pictures.
  expect(await readPdf(await file)).toContain(contentHash.slice(0, 12))
})
