/*
 * Checks that a viewer of a shared project is offered no control that then refuses to work. The
 * test seeds a project that belongs to somebody else, opens one tab after the other and lets a
 * script inside the page press the visible controls. That script collects the names of controls
 * that raised the refusal toast, and an empty list means success. Two last visits check that
 * hidden contracts are announced as such, and that a gear item still opens for reading.
 */
import { landingState } from './support/landingState'
import { seedState } from './support/seed'
import { expect, type Page, test } from './support/test'

/** Presses all that a page offers, and all that opens from there. Answers what was refused. */
const pressAll = (page: Page, refusal: string) =>
  page.evaluate(async (refusal) => {
    // Everything from here on runs in the page, so helpers have to be defined inside; the refusal
    // text comes in as an argument.
    const pause = (time: number) => new Promise((resolve) => setTimeout(resolve, time))
    const controls = 'button, [role="menuitem"], [role="menuitemcheckbox"], [role="option"], input, summary'
    const layers = '.ui-layer, .ui-modal'
    // What leaves the tab, or shows it in another way, isn't a part of it.
    const others = '.workspace-page > .ui-notice *, .fullscreen, [data-tour="page-paper"], [type="file"]'
    // Looks at the page anew at each call. Fields that can be edited match :read-write and are
    // left out, as are disabled controls.
    const offered = (parts: string) =>
      [...document.querySelectorAll<HTMLElement>(parts)]
        .flatMap((part) => [...part.querySelectorAll<HTMLElement>(controls)])
        .filter(
          (control) =>
            control.checkVisibility({ checkVisibilityCSS: true }) &&
            !control.matches(`:disabled, [aria-disabled="true"], :read-write, ${others}`),
        )
    const nameOf = (control: HTMLElement) =>
      control.ariaLabel || control.textContent.replace(/\s+/g, ' ') || control.className
    const refused: string[] = []
    const press = async (control: HTMLElement) => {
      control.click()
      await pause(30)
      for (const toast of document.querySelectorAll<HTMLElement>('.ui-toast')) {
        // Other toasts are no refusal. One that is gets closed after it is noted, or the next
        // press would be blamed for it too.
        if (!toast.textContent.includes(refusal)) continue
        refused.push(nameOf(control))
        toast.querySelector<HTMLElement>('button')?.click()
        await pause(30)
      }
    }
    const closeLayers = async () => {
      // Stops after five Escapes, so a layer that ignores the key can't hang the test.
      for (let times = 0; document.querySelector(layers) && times < 5; times++) {
        const { activeElement } = document
        ;(activeElement ?? document.body).dispatchEvent(
          new KeyboardEvent('keydown', { key: 'Escape', bubbles: true, cancelable: true }),
        )
        await pause(60)
      }
    }
    const known = new Set<string>()
    for (const control of offered('.workspace-page')) {
      // Digits are dropped, so "Day 1" and "Day 2" with the same classes count as one kind and are
      // pressed once.
      const kind = `${nameOf(control).replace(/\d+/g, '')} ${control.className}`
      if (!control.isConnected || known.has(kind)) continue
      known.add(kind)
      await press(control)
      // The list is read again for each place because a press may change the layer. If it closed
      // the layer, the control is pressed again to reopen it, and the count goes on with the next
      // place.
      for (let place = 0; place < offered(layers).length && place < 20; place++) {
        const inner = offered(layers)[place]
        if (inner) await press(inner)
        if (!document.querySelector(layers)) await press(control)
      }
      await closeLayers()
    }
    return refused
  }, refusal)

const tabs = [
  'general',
  'camera-package',
  'project-requirements',
  'auto-gear',
  'gear-list',
  'preproduction',
  'calendar',
  'crew',
  'budget',
  'rental',
  'call-sheets',
  'documents',
  'contracts',
  'carnet',
]

test('whoever may only read a project finds nothing there that refuses them', async ({ page }) => {
  test.slow() // opens each tab
  const state = landingState('en')
  const [project] = state.projects ?? []
  const id = project?.id ?? ''
  // The budget is open to this viewer, but the contracts of others are not, which the heading
  // further down relies on.
  const shared = { id, ownerUid: 'somebody', role: 'viewer', canViewBudget: true, canViewAllContracts: false }
  await seedState(page, { ...state, sharedProjects: [shared] } as typeof state)
  for (const tab of tabs) {
    await page.goto(`/project/${id}?tab=${tab}`)
    await expect(page.getByText('You can read this project', { exact: true })).toBeVisible()
    // The list of controls is taken once, so pressing must wait until the placeholders are gone.
    await page.waitForFunction(() => !document.querySelector('.ui-skeleton'))
    expect(await pressAll(page, 'You can read this project, but not change it.'), tab).toEqual([])
  }
  // Others may have contracts, which stay hidden.
  await page.goto(`/project/${id}?tab=contracts`)
  await expect(page.getByRole('heading', { name: 'You have no contract here' })).toBeVisible()
  // The list itself is there, and shows what stands on it.
  await page.goto(`/project/${id}?tab=gear-list`)
  await page.getByRole('grid', { name: 'Gear List' }).getByText('ARRI ALEXA Mini LF').click()
  await expect(page.getByRole('dialog').getByLabel('Item name')).toHaveValue('ARRI ALEXA Mini LF')
})
