/*
 * Takes gear returns through the checklist of a project on a phone-sized page. Each test seeds a
 * state before it opens the page, because the first load has to find the data already there. All
 * but the last then work on the budget tab, where pieces are marked, tasks ticked and the return
 * finalized; the last one turns to suggested tasks on the rental tab. Tests that need particular
 * gear, tasks or dates spread the sample state and replace just those fields of its first project.
 */
import { sampleState } from '../test/sampleState'
import { expectAccessible } from './support/expectAccessible'
import { seedState } from './support/seed'
import { expect, test } from './support/test'

// The size and touch settings hold for every test below. tap() in the last test depends on
// hasTouch, as Playwright refuses it in a context without touch.
test.use({ viewport: { width: 390, height: 844 }, hasTouch: true, isMobile: true })

test('a phone says on every tab what never came back, and leads to the checklist', async ({ page }) => {
  await seedState(page, sampleState(1))
  await page.goto('/project/kaltes-ufer?tab=budget')
  // A locator is looked up anew at each use, so this one still works after the test has gone to
  // another tab and come back.
  const checklist = page.locator('.tab-page', { hasText: 'Gear Return Checklist' })
  // Exactly one piece is marked. The link "1 missing" further down gets its number from this
  // click.
  await checklist.getByRole('button', { name: 'Missing' }).first().click()
  await checklist.getByRole('button', { name: 'Finalize return' }).click()
  // The button in the checklist and the one that confirms share their name, so the second press
  // has to be scoped to the dialog.
  await page.getByRole('alertdialog').getByRole('button', { name: 'Finalize return' }).click()
  await page.getByRole('link', { name: 'Gear List' }).click()
  await expectAccessible(page)
  await page.getByRole('link', { name: '1 missing' }).click()
  await expect(checklist.getByRole('heading', { name: 'Gear Return Checklist' })).toBeInViewport()
})

test('of several batteries only the missing one is reported and billed', async ({ page }) => {
  const rented = { id: 'r', type: 'rental', rentalHouseIds: [] }
  const battery = {
    id: 'b',
    name: 'Tarn K6',
    quantity: 10,
    serial_numbers: ['K6-1', 'K6-2'],
    providerAssignments: [rented],
  }
  const state = sampleState(1)
  const [project] = state.projects ?? []
  // An empty list would leave project undefined. The check stops the test with a clear message and
  // lets TypeScript use project.id below.
  if (!project) throw new Error('There is no project')
  await seedState(page, {
    ...state,
    projects: [{ ...project, categories: [{ id: 'c', name: 'Power', items: [battery] }] }],
  } as typeof state)
  await page.goto(`/project/${project.id}?tab=budget`)
  const checklist = page.locator('.tab-page', { hasText: 'Gear Return Checklist' })
  // There is no first() here on purpose of strictness: a click fails when several buttons match,
  // so the ten batteries must share a single "Missing" button. One press then stands for one
  // piece, which the next line reads as "1×".
  await checklist.getByRole('button', { name: 'Missing' }).click()
  await expect(checklist.getByText('1× Tarn K6')).toBeVisible()
  const report = await checklist.getByRole('link', { name: 'Report damage' }).getAttribute('href')
  // The link carries its subject in the query, so the part after the question mark is parsed.
  // Without an href, get() returns null and the comparison fails with a readable message instead
  // of a crash.
  expect(new URLSearchParams(report?.split('?')[1]).get('about')).toBe('Tarn K6, Rental')
  await checklist.getByRole('button', { name: 'Finalize return' }).click()
  await checklist.getByRole('button', { name: 'Invoice what is missing' }).click()
  // One missing piece at 500 comes to 500.00 net. Billing all ten would show ten times as much,
  // and the text would not match.
  await page.getByRole('dialog').getByLabel('Tarn K6').fill('500')
  await expect(page.getByRole('dialog')).toContainText('500.00 € net')
})

test('a return is not checked before its tasks are done', async ({ page }) => {
  const state = sampleState(1)
  const [project] = state.projects ?? []
  if (!project) throw new Error('There is no project')
  const gear = { id: 'b', name: 'Tarn K6', quantity: 1, providerAssignments: [{ id: 'r', type: 'rental' }] }
  // One piece of gear and one unticked task: the test settles the gear first, so that the task
  // alone holds the return open.
  await seedState(page, {
    ...state,
    projects: [
      {
        ...project,
        categories: [{ id: 'c', name: 'Power', items: [gear] }],
        checklists: { return: { items: [{ id: 't', label: 'Clean everything', checked: false }] } },
      },
    ],
  } as typeof state)
  await page.goto(`/project/${project.id}?tab=budget`)
  const checklist = page.locator('.tab-page', { hasText: 'Gear Return Checklist' })
  // Names match as parts of words and in any case by default, so a name as short as OK needs
  // exact.
  await checklist.getByRole('button', { name: 'OK', exact: true }).click()
  // With the gear settled, the one thing left to count is the task, hence "Open 1". Choosing this
  // filter also decides what the last line of the test can see.
  await checklist.getByRole('radio', { name: 'Open 1' }).click()
  await expect(checklist.getByText('Everything is checked.')).toHaveCount(0)
  // click() instead of check(), because check() looks at the box again after the press, and a
  // ticked box leaves the filtered list.
  await checklist.getByRole('checkbox', { name: 'Clean everything' }).click()
  await expect(checklist.getByText('Everything is checked.')).toBeVisible()
  await expect(checklist.getByRole('checkbox', { name: 'Clean everything' })).toHaveCount(0)
})

test('the first task of a return is written by hand', async ({ page }) => {
  await seedState(page, sampleState(1))
  await page.goto('/project/kaltes-ufer?tab=budget')
  const checklist = page.locator('.tab-page', { hasText: 'Gear Return Checklist' })
  await checklist.getByRole('button', { name: 'More' }).first().click()
  await page.getByRole('menuitem', { name: 'Add task' }).click()
  // The keys below go to whatever has the focus, so this wait has to come before them.
  await expect(checklist.getByRole('textbox', { name: 'Add to Tasks' })).toBeFocused()
  await page.keyboard.type('Clean everything')
  await page.keyboard.press('Enter')
  await expect(checklist.getByRole('checkbox', { name: 'Clean everything' })).toBeVisible()
})

test('asks for the condition of own gear that another device has missed, and once it turns up broken', async ({
  page,
}) => {
  const state = sampleState(1)
  const [project] = state.projects ?? []
  if (!project) throw new Error('There is no project')
  // The piece has its own id in the project, while "lens" ties it to the entry in ownedGear and to
  // the line in the return list. All of these have to agree for the note to find the name.
  const gear = {
    id: 'g',
    name: 'Velden 50',
    quantity: 1,
    _ownedGearId: 'lens',
    providerAssignments: [{ id: 'o', type: 'owned_user', ownedGearItemId: 'lens' }],
  }
  // The return is finalized with the lens missing, yet the ownedGear entry seeded below has no
  // condition. That gap is what the note has to report.
  const owned = {
    items: [{ id: 'lens', condition: 'missing' }],
    isFinalized: true,
    finalizedAt: '2026-03-01T18:00:00.000Z',
  }
  await seedState(page, {
    ...state,
    ownedGear: [{ id: 'lens', label: 'Velden 50' }],
    projects: [
      { ...project, categories: [{ id: 'c', name: 'Lenses', items: [gear] }], returnLists: { owned } },
    ],
  } as typeof state)
  await page.goto(`/project/${project.id}?tab=budget`)
  const checklist = page.locator('.tab-page', { hasText: 'Gear Return Checklist' })
  // The filter on the text makes the locator match nothing once the note is gone, which is how the
  // test sees that saving the condition closed the gap.
  const offered = checklist
    .getByRole('note')
    .filter({ hasText: 'Missing, but still offered to others: Velden 50' })
  await offered.getByRole('button', { name: 'Note condition' }).click()
  // Looked up from the page and not from the checklist, and used for both rounds: first with the
  // loss ticked in advance, then again after "Damaged" is pressed.
  const condition = page.getByRole('dialog', { name: 'In which condition is it now?' })
  await expect(condition.getByRole('checkbox', { name: 'It is lost' })).toBeChecked()
  await condition.getByRole('button', { name: 'Save' }).click()
  await expect(offered).toHaveCount(0)
  await checklist.getByRole('button', { name: 'Damaged' }).click()
  await expect(condition.getByRole('combobox', { name: 'Velden 50' })).toContainText('Damaged')
})

test('tasks that an empty checklist suggests come into view, and join the list', async ({ page }) => {
  const state = sampleState(1)
  const [project] = state.projects ?? []
  // The shooting days lie far ahead, so that they are still to come whenever the test runs. No
  // check for a project is needed here, since spreading undefined adds nothing and the fixed
  // address below would then fail.
  await seedState(page, {
    ...state,
    projects: [
      {
        ...project,
        shootSchedule: { shootingPeriods: [{ id: 's', start: '2099-03-02', end: '2099-03-03' }] },
      },
    ],
  } as typeof state)
  await page.goto('/project/kaltes-ufer?tab=rental')
  await page.getByRole('button', { name: 'Suggest tasks from crew and days' }).tap()
  const first = page.getByRole('checkbox', { name: 'Arrange the transport for shoot day 1' })
  await expect(first).toBeInViewport()
  // The count is part of the name, so the test fails if the two shooting days lead to more or
  // fewer than two suggestions.
  await page.getByRole('button', { name: 'Add 2 tasks' }).tap()
  await expect(page.locator('.checklist')).toContainText('Arrange the transport for shoot day 1')
})
