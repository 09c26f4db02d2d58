import { randomUUID } from 'node:crypto'
import { afterAll, beforeAll, expect, it } from 'vitest'
import { fromCrew } from '../../app/src/data/billing/expenses/submittedExpense'
import { createSubmittedExpenses } from '../../app/src/data/billing/services/submittedExpenses'
import * as members from '../../app/src/data/collab/collabProjectMembership'
import { startTestServer } from './startTestServer'

let server: Awaited<ReturnType<typeof startTestServer>>
beforeAll(async () => {
  server = await startTestServer()
})
afterAll(() => server.stop())

async function signUp() {
  const person = await server.addPerson()
  return { ...person, costs: createSubmittedExpenses(person.client) }
}

it('takes a taxi from crew to the owner of the project and back, and shows it to nobody else', async () => {
  const [owner, crew, colleague, former, stranger] = await Promise.all(Array.from({ length: 5 }, signUp))
  if (!owner || !crew || !colleague || !former || !stranger) throw new Error('Somebody is missing')
  const project = randomUUID()
  await members.registerProject(owner.client, project, owner.uid)
  for (const { email, client } of [crew, colleague, former]) {
    const invite = { email, role: 'viewer' as const, canViewBudget: true }
    await members.acceptInvite(client, await members.inviteToProject(owner.client, project, invite))
  }
  await former.client.from('project_members').delete().eq('project_id', project).eq('uid', former.uid)

  const path = `${crew.uid}/taxi.pdf`
  const file = new Blob(['%PDF taxi'], { type: 'application/pdf' })
  expect((await crew.client.storage.from('receipts').upload(path, file)).error).toBeNull()
  const taxi = {
    expenseId: 'taxi',
    projectId: project,
    sender: 'Ivo',
    receipt: 'taxi.pdf',
    details: { vendor: 'Taxi Holm', amountOriginal: 18.5 },
  }
  const handedIn = await crew.costs.submit(taxi)
  expect((await owner.costs.listReceived(owner.uid)).map(fromCrew)).toMatchObject([
    { vendor: 'Taxi Holm', amountOriginal: 18.5, status: 'submitted', uid: crew.uid },
  ])
  const receiptFor = async ({ client }: typeof owner) =>
    (await client.storage.from('receipts').download(path)).data?.text()
  expect(await receiptFor(owner)).toBe('%PDF taxi')

  for (const outsider of [colleague, former, stranger]) {
    expect((await outsider.client.from('submitted_expenses').select()).data).toEqual([])
    expect(await receiptFor(outsider)).toBeUndefined()
    for (const status of ['approved', 'draft'] as const)
      await expect(outsider.costs.move(handedIn, status)).rejects.toMatchObject({ code: 'no_expense' })
  }
  for (const outsider of [former, stranger, owner])
    await expect(outsider.costs.submit(taxi)).rejects.toThrow()
  for (const { client } of [owner, crew]) {
    expect(
      (await client.from('submitted_expenses').update({ details: {} }).eq('id', handedIn.id)).error,
    ).not.toBeNull()
  }

  // Returned, it is the crew's alone until it comes again.
  const returned = await owner.costs.move(handedIn, 'draft')
  expect(await receiptFor(owner)).toBeUndefined()
  const again = await crew.costs.submit({ ...taxi, details: { ...taxi.details, amountOriginal: 17.5 } })
  // Nobody approves what they haven't read.
  for (const read of [handedIn, returned])
    await expect(owner.costs.move(read, 'approved')).rejects.toMatchObject({ code: 'expense_has_changed' })
  await expect(crew.costs.move(again, 'approved')).rejects.toMatchObject({ code: 'no_such_step' })
  const approved = await owner.costs.move(again, 'approved')
  await expect(crew.costs.submit(taxi)).rejects.toMatchObject({ code: 'expense_is_approved' })
  await expect(crew.costs.move(approved, 'draft')).rejects.toMatchObject({ code: 'no_such_step' })
  await owner.costs.move(approved, 'reimbursed')
  // What was approved is the receipt that was there.
  const receipts = crew.client.storage.from('receipts')
  const other = new Blob(['%PDF other'], { type: 'application/pdf' })
  expect((await receipts.upload(path, other, { upsert: true })).error).not.toBeNull()
  expect(await receiptFor(owner)).toBe('%PDF taxi')
  await receipts.remove([path])
  expect((await receipts.upload(path, other)).error).toBeNull()
  expect(await receiptFor(owner)).toBeUndefined()
  const [row] = (await crew.costs.listOwn(crew.uid)).map(fromCrew)
  expect(row?.amountOriginal).toBe(17.5)
  expect(row?.statusEvents?.map(({ status }) => status)).toEqual([
    'submitted',
    'draft',
    'submitted',
    'approved',
    'reimbursed',
  ])
})

it('lets the owner of a project approve no other receipt than the one that was handed in', async () => {
  const [owner, crew] = await Promise.all([signUp(), signUp()])
  const project = randomUUID()
  await members.registerProject(owner.client, project, owner.uid)
  const invite = { email: crew.email, role: 'viewer' as const, canViewBudget: true }
  await members.acceptInvite(crew.client, await members.inviteToProject(owner.client, project, invite))
  const files = crew.client.storage.from('receipts')
  const put = async (name: string, text: string) => {
    const file = new Blob([`%PDF ${text}`], { type: 'application/pdf' })
    return (await files.upload(`${crew.uid}/${name}`, file, { upsert: true })).error === null
  }
  const handIn = (name: string, text: string) =>
    crew.costs.submit({
      expenseId: name,
      projectId: project,
      sender: 'Ivo',
      receipt: name,
      details: { attachmentBytes: `%PDF ${text}`.length },
    })
  const ownerReads = async (name: string) =>
    (await owner.client.storage.from('receipts').download(`${crew.uid}/${name}`)).data?.text()

  await put('taxi.pdf', '18.50')
  const taxi = await handIn('taxi.pdf', '18.50')
  expect(await put('taxi.pdf', '81.50')).toBe(false)
  expect(await ownerReads('taxi.pdf')).toBe('%PDF 18.50')
  // A device that doesn't know yet whether its file has arrived sends it again.
  expect(await put('taxi.pdf', '18.50')).toBe(true)
  await crew.costs.move(taxi, 'draft')
  expect(await put('taxi.pdf', '81.50')).toBe(true)
  await handIn('taxi.pdf', '81.50')
  await expect(owner.costs.move(taxi, 'approved')).rejects.toMatchObject({ code: 'expense_has_changed' })
  expect(await ownerReads('taxi.pdf')).toBe('%PDF 81.50')

  // The phone that has the new photo is away: the one before it is not the receipt.
  await put('hotel.pdf', 'old')
  const hotel = await handIn('hotel.pdf', 'new photo')
  expect(await ownerReads('hotel.pdf')).toBeUndefined()
  expect(await put('hotel.pdf', 'new photo')).toBe(true)
  expect(await ownerReads('hotel.pdf')).toBe('%PDF new photo')
  await expect(owner.costs.move(hotel, 'approved')).rejects.toMatchObject({ code: 'expense_has_changed' })
  expect(await put('hotel.pdf', 'later')).toBe(false)
})

it('leaves an approved expense and its receipt to the production when the account of its crew is erased', async () => {
  const [owner, crew] = await Promise.all([signUp(), signUp()])
  const project = randomUUID()
  await members.registerProject(owner.client, project, owner.uid)
  const invite = { email: crew.email, role: 'viewer' as const, canViewBudget: true }
  await members.acceptInvite(crew.client, await members.inviteToProject(owner.client, project, invite))
  for (const expenseId of ['taxi', 'hotel']) {
    const receipt = `${expenseId}.pdf`
    const file = new Blob([`%PDF ${expenseId}`], { type: 'application/pdf' })
    await crew.client.storage.from('receipts').upload(`${crew.uid}/${receipt}`, file)
    const handedIn = await crew.costs.submit({
      expenseId,
      projectId: project,
      sender: 'Ivo',
      receipt,
      details: {},
    })
    if (expenseId === 'taxi') await owner.costs.move(handedIn, 'approved')
  }
  const filesOf = (uid: string) =>
    server.sql('select name from storage.objects where starts_with(name, $1)', [uid])
  await server.eraseAccount(crew.uid)
  expect((await owner.costs.listReceived(owner.uid)).map(({ expense_id }) => expense_id)).toEqual(['taxi'])
  const taxi = `${crew.uid}/taxi.pdf`
  expect(await (await owner.client.storage.from('receipts').download(taxi)).data?.text()).toBe('%PDF taxi')
  expect(await filesOf(crew.uid)).toEqual([{ name: taxi }])
  await server.eraseAccount(owner.uid)
  expect(await filesOf(crew.uid)).toEqual([])
})
