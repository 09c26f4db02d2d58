import { toDay } from '../../common/wallTime'
import { seedState } from '../e2e/support/seed'
import type { TimeEntry } from '../src/data/records/timeEntries'
import { withBenchPage } from './support/benchPage'
import { address, type Figure, median, withBuiltApp } from './support/serve'
import { timeKey } from './support/timeKey'

const engagements = 20
const days = 5000
/** Tomorrow. A clock that stands still would take part in each frame. */
const lastDay = Math.floor(Date.now() / 86_400_000) + 1

/** A working life: long days and night shoots in one engagement after the other, the last of them going on. */
function manyDays() {
  const timesheetProjects = Array.from({ length: engagements }, (_, index) => ({
    id: `sheet-${index}`,
    name: `Production ${index}`,
    country: 'DE',
    agreementId: 'tv-ffs-2025',
    rate: { amount: 480 },
    startDate: toDay(lastDay - (engagements - index) * 360),
  }))
  const timeEntries = Array.from(
    { length: days },
    (_, index): TimeEntry => ({
      id: `day-${index}`,
      timesheetProjectId: `sheet-${Math.floor((index * engagements) / days)}`,
      date: toDay(lastDay - days + 1 + index),
      callTime: index % 5 ? '08:00' : '14:00',
      wrapTime: index % 5 ? '19:45' : '01:15',
      pauseMinutes: 45,
    }),
  )
  return { timesheetProjects, timeEntries }
}

const typing = (): Promise<Figure[]> =>
  withBuiltApp(async (browser) => {
    const page = await browser.newPage({ viewport: { width: 1440, height: 900 }, baseURL: address })
    await seedState(page, manyDays())
    await page.goto('/time-tracking')
    await page.getByLabel('Wrap').click()
    await page.waitForTimeout(1500)
    const keys: number[] = []
    for (let press = 0; press < 9; press++) {
      keys.push(await timeKey(page, 'ArrowUp', ['.day-pay .sum', '.time-totals dd']))
      await page.waitForTimeout(200)
    }
    return [
      {
        name: `Typed time among ${days} days, until its pay and all sums show`,
        value: median(keys),
        unit: 'ms',
        target: 17,
      },
    ]
  })

/** The paper of a month, beside what the generator alone needs for it. */
const printing = (): Promise<Figure[]> =>
  withBenchPage('timesheetPage', async (page) => {
    const whole: number[] = []
    const alone: number[] = []
    for (let round = 0; round < 7; round++) {
      whole.push(await page.evaluate<number>('wholeExport()'))
      alone.push(await page.evaluate<number>('generatorAlone()'))
    }
    const time = median(whole)
    return [
      { name: 'a month as a PDF', value: time, unit: 'ms' },
      { name: 'against the generator alone', value: time / median(alone), unit: 'times', target: 1.2 },
    ]
  })

/** The hours of a working life: typing among them, and the paper of a month. */
export const run = async (): Promise<Figure[]> => [...(await typing()), ...(await printing())]
