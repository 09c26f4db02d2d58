import { seedState } from '../e2e/support/seed'
import { sampleState } from '../test/sampleState'
import { withBenchPage } from './support/benchPage'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { timeKey } from './support/timeKey'

interface Measured {
  duration: number
  pause: number
  stillness: number
}

const rounds = 5

/** The briefing of four cameras with their diagrams, beside what the generator alone needs for it. */
const briefing = (): Promise<Figure[]> =>
  withBenchPage('briefingPage', async (page) => {
    const whole: Measured[] = []
    const alone: number[] = []
    for (let round = 0; round < rounds; round++) {
      whole.push(await page.evaluate<Measured>('wholeExport()'))
      alone.push(await page.evaluate<number>('generatorAlone()'))
    }
    const time = median(whole.map(({ duration }) => duration))
    const pause = median(whole.map((measured) => measured.pause))
    return [
      { name: 'the briefing of four cameras', value: time, unit: 'ms' },
      { name: 'against the generator alone', value: time / median(alone), unit: 'times', target: 1.2 },
      { name: 'longest pause of the page meanwhile', value: pause, unit: 'ms', target: 100 },
    ]
  })

/** The sheet of a shooting day for 60 people, with the sketch of its place. */
const callSheet = (): Promise<Figure[]> =>
  withBenchPage('callSheetPage', async (page) => {
    await page.evaluate('prepare()')
    const whole: number[] = []
    const alone: number[] = []
    for (let round = 0; round < rounds; round++) {
      whole.push((await page.evaluate<Measured>('wholeExport()')).duration)
      alone.push(await page.evaluate<number>('generatorAlone()'))
    }
    return [
      { name: 'a call sheet for 60 people', value: median(whole), unit: 'ms' },
      {
        name: 'against the generator alone',
        value: median(whole) / median(alone),
        unit: 'times',
        target: 1.2,
      },
    ]
  })

/** The carnet of 300 items with 100 photos. */
const carnet = (): Promise<Figure[]> =>
  withBenchPage('carnetPage', async (page) => {
    const size = await page.evaluate<number>('prepare()')
    const { duration, pause, stillness } = await page.evaluate<Measured>('wholeExport()')
    const cancels = [await page.evaluate<number>('cancelAt(.3)'), await page.evaluate<number>('cancelAt(.9)')]
    return [
      { name: 'a photo', value: size / 1000, unit: 'kB' },
      { name: 'a carnet of 300 items with 100 photos', value: duration / 1000, unit: 's', target: 15 },
      { name: 'longest pause of the page meanwhile', value: pause, unit: 'ms', target: 100 },
      { name: 'longest time without progress', value: stillness, unit: 'ms', target: 1000 },
      { name: 'Cancel ends it', value: Math.max(...cancels), unit: 'ms', target: 500 },
    ]
  })

/** From a tick in a list of 300 tasks to the painted frame that shows it. */
const tick = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    const state = sampleState(1)
    for (const project of state.projects ?? []) {
      const items = Array.from({ length: 300 }, (_, index) => ({
        id: `task-${index}`,
        label: `Task ${index}`,
      }))
      project.checklists = { prep: { items } }
    }
    await seedState(page, state)
    await page.goto('/project/kaltes-ufer?tab=rental')
    await page.locator('.task').first().waitFor()
    await page.waitForTimeout(1500)
    const times: number[] = []
    for (let task = 0; task < 15; task++) {
      await page.locator('.task input').nth(task).focus()
      await page.waitForTimeout(200) // the frame that shows the focus is not the work of the tick
      times.push(await timeKey(page, 'Space', ['aside .huge']))
      await page.waitForTimeout(200)
    }
    return [{ name: 'a tick among 300 tasks shown', value: median(times), unit: 'ms', target: 17 }]
  })

/** Briefing, call sheet and carnet on paper, and a tick in a long checklist. */
export const run = async (): Promise<Figure[]> => [
  ...(await briefing()),
  ...(await callSheet()),
  ...(await tick()),
  ...(await carnet()),
]
