/*
 * Runs the camera tools as a user does: a page is rendered with a small device catalog and a setup
 * in its address, then fields are typed into and the texts read back. `open`, `type`, `choose` and
 * `answer` are the steps the tests share. Units are set to metric before each test, and a test
 * that switches to imperial does so inside `act`, because the pages listen to that store.
 */
import { act, fireEvent, render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ComponentType } from 'react'
import { MemoryRouter } from 'react-router'
import { beforeEach, expect, it, vi } from 'vitest'
import { useDeviceLibrary } from '@/core/devices'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { encodeToolState } from '@/shared/hooks/ui/useToolUrlSync'
import { toastStore } from '@/shared/services/showToast'
import LensCoverageRoute from './coverage/LensCoverageRoute'
import DofSimulatorRoute from './depth-of-field/DofSimulatorRoute'
import DiopterCalculatorRoute from './diopters/DiopterCalculatorRoute'
import FilmLengthCalculatorRoute from './film/FilmLengthCalculatorRoute'
import { CameraRow } from './frame-lines/CameraRow'
import { setUnits } from './kit/useUnits'
import ShimmingGuideRoute from './shims/ShimmingGuideRoute'

const lens = (imageCircleMm: number | undefined, more = {}) => ({ brand: 'Own', imageCircleMm, ...more })
/**
 * The sizes are picked to fall on different sides of a limit. The open gate has a diagonal of 44.7
 * mm, so 46 covers it, 43.4 just misses and 31.4 is far off; the 2K mode needs only 13.9 mm.
 */
const deviceCatalog = {
  cameras: {
    'Body LF': {
      brand: 'Own',
      sensorModes: [
        { name: 'Open gate', widthMm: 36.7, heightMm: 25.54 },
        { name: '2K', widthMm: 12, heightMm: 7 },
      ],
    },
  },
  lenses: {
    'Large 40mm': lens(46, { minFocusMeters: 0.4, lengthMm: 120, mountOptions: [{ type: 'LPL' }] }),
    'Near 40mm': lens(43.4),
    'Small 20-60mm': lens(31.4),
    'Wide 50mm': lens(31.4, { lensType: 'anamorphic', notes: '2x squeeze' }),
  },
}

/**
 * Gives a page only the two parts of the devices context listed here, hence the cast. A page that
 * reads another part finds it undefined.
 */
function Devices({ page: Page }: { page: ComponentType }) {
  const deviceLibrary = useDeviceLibrary()
  return (
    <appContexts.devices value={{ deviceCatalog, deviceLibrary } as unknown as DevicesSlice}>
      <Page />
    </appContexts.devices>
  )
}

const open = (page: ComponentType, setup?: object) =>
  render(
    <MemoryRouter initialEntries={[`/?setup=${encodeToolState(setup)}`]}>
      <Devices page={page} />
    </MemoryRouter>,
  )
/**
 * Replaces the whole text in one change event, so no half-typed values reach the page.
 */
const type = (name: string | RegExp, value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name }), { target: { value } })
/**
 * Throws unless the page has exactly one element with the role `status`.
 */
const answer = () => screen.getByRole('status').textContent
const choose = async (field: string, option: string) => {
  await userEvent.click(screen.getByRole('combobox', { name: field }))
  // Matches the start of the name, so "Large" finds "Large 40mm". The text goes into the pattern
  // unescaped and has to fit one option only.
  await userEvent.click(await screen.findByRole('option', { name: new RegExp(`^${option}`) }))
}

beforeEach(() => {
  localStorage.clear()
  // Clearing the storage isn't enough: the units also live in a store that outlasts a test.
  setUnits('metric')
})

it('answers how near a lens gets with diopters, and what is missing or impossible', async () => {
  open(DiopterCalculatorRoute)
  type('From the sensor', '150')
  expect(answer()).toContain('0.38 – 1.15 m')
  expect(screen.getByText('1:5.3')).toBeVisible()
  act(() => setUnits('imperial'))
  // The same range from the front of the lens: 0.38 and 1.15 m less 150 mm are 0.23 and 1.00 m.
  expect(screen.getByText('From the glass').nextElementSibling).toHaveTextContent(/^9.1 in – 3′ 3.4″$/)
  act(() => setUnits('metric'))

  type('From the sensor', '40')
  expect(answer()).toBe('The diopter at 40 mm would be inside the lens')
  type('From the sensor', '460')
  expect(answer()).toMatch(/^Nothing gets sharp/)
  await userEvent.click(screen.getByText('Mount and length of the lens'))
  await userEvent.click(screen.getByRole('button', { name: 'Place diopters in front of the lens' }))
  expect(screen.getByRole('textbox', { name: 'From the sensor' })).toHaveValue('157')

  // It moves with the front of the next lens, whose closest focus nobody noted.
  await choose('Lens', 'Large')
  // The lens is 120 mm long, which leaves 49 mm of the 169 behind its front.
  expect(screen.getByRole('textbox', { name: 'From the sensor' })).toHaveValue('169')
  await choose('Lens', 'Small')
  // A zoom comes in with its long end.
  expect(screen.getByRole('textbox', { name: 'Focal length' })).toHaveValue('60')
  expect(answer()).toMatch(/^Type how near the lens focuses/)
})

it('gives the other three of time, frames, feet and meters, and what is left of the rolls', async () => {
  open(FilmLengthCalculatorRoute, { film: '35-3' })
  const values = () =>
    ['Time', 'Frames', 'Feet', 'Meters'].map(
      (name) => screen.getByRole<HTMLInputElement>('textbox', { name }).value,
    )
  // 400 ft hold 8,533 frames, or 21.33 a foot. At 24 frames a second they last 355 s, which is
  // 5:55.
  expect(values()).toEqual(['5:55', '8,533', '400', '121.9'])
  type('Time', '1:00:00')
  expect(values()).toEqual(['1:00:00', '86,400', '4050', '1234.4'])
  type('Frames', '8.533')
  // The point groups thousands here, and the field keeps the text as typed. These 8533 whole
  // frames are a little less than 400 ft, and the figure is cut to 399.9, not rounded up.
  expect(values()).toEqual(['5:55', '8.533', '399.9', '121.9'])
  type('Feet', '1,000')
  expect(values()).toEqual(['14:48', '21,333', '1,000', '304.8'])
  type('Meters', '')
  // Emptying one field empties the others, where a 0 would look like an answer.
  expect(values()).toEqual(['', '', '', ''])

  act(() => setUnits('imperial'))
  type('Length', '1,000')
  expect(screen.getByRole('button', { name: /^Roll 1/ })).toHaveTextContent('1,000 ft')
  type('Length', '400')
  type('Shot', '270')
  // The texts of the button run together: "Roll 1", "1:55" and "130 ft", which is 400 less 270.
  expect(screen.getByRole('button', { name: /^Roll 1/ })).toHaveTextContent('Roll 11:55130 ft')
  await userEvent.click(screen.getByRole('button', { name: 'Another roll' }))
  // The new roll adds 400 ft to the 130 left.
  expect(screen.getByText('7:51, 530 ft')).toBeVisible()
  // The second button is looked up only after the first click has been handled.
  for (const name of ['Remove roll 2', 'Delete?']) await userEvent.click(screen.getByRole('button', { name }))
  expect(screen.queryByText('7:51, 530 ft')).toBeNull()
  // Calls the action of the newest toast, which brings the removed roll back.
  act(() => toastStore.getState().at(-1)?.action?.onClick())
  expect(screen.getByText('7:51, 530 ft')).toBeVisible()
  type('Shot', '500')
  expect(screen.getByRole('textbox', { name: 'Shot' })).toHaveAccessibleDescription('More than the roll has')
})

it('says whether a lens covers a sensor mode, by how much, and which others do', async () => {
  open(LensCoverageRoute)
  await choose('Camera', 'Body')
  const list = () => within(screen.getByRole('list')).getAllByRole('button')
  // The list follows once the size of the sensor rests.
  await screen.findByText('1.3 mm short')
  // The two lenses with 31.4 mm are missing from the list, being more than 13 mm short.
  expect(list().map((row) => row.textContent)).toEqual([
    'Large 40mm46 mmCovers',
    'Near 40mm43.4 mm1.3 mm short',
  ])
  await userEvent.click(list()[1] as HTMLElement)
  expect(answer()).toBe('Just short1.3 mm short')
  await choose('Sensor mode', '2K')
  expect(answer()).toMatch(/^Covers/)
  type('Image circle', '10')
  // The diagonal of 12 × 7 mm is 13.9 mm, 3.9 more than the circle.
  expect(answer()).toBe('Too small3.9 mm short')
  type('Width', '0')
  expect(answer()).toBe('Type width and height of the sensor')
})

it('says which shims to change, and when none', async () => {
  open(ShimmingGuideRoute)
  expect(answer()).toMatch(/^Type the focal length/)
  // The comma is a decimal one here: 2.10 m, against a chart at 2 m.
  type('Scale reads', '2,10')
  expect(answer()).toBe('Take out0.07 mm')
  expect(screen.getByText('52.07 mm, PL has 52.00')).toBeVisible()
  type('Scale reads', '1.90')
  expect(answer()).toBe('Put in0.07 mm')
  // Below 0.01 mm there is nothing to do, though a shim would fit.
  type('Scale reads', '2.011')
  expect(answer()).toMatch(/^No shimming needed/)
  type('Chart, measured', '0.19')
  // Four times the 50 mm of the default setup.
  expect(answer()).toBe('Put the chart at 0.20 m or farther: four focal lengths')
  // 0.11 m, which is nearer, would be refused too.
  type('Focal length', '28')
  type('Chart, measured', '0.1')
  expect(answer()).toMatch(/^Put the chart at 0.12 m/)
  act(() => setUnits('imperial'))
  // 112 mm are 4.41 in, rounded up like the metres.
  expect(answer()).toMatch(/^Put the chart at 4.5 in/)
  act(() => setUnits('metric'))
  type('Focal length', '50')
  type('Chart, measured', '2')
  await userEvent.click(screen.getByRole('button', { name: 'Infinity' }))
  // A 50 mm lens focused at 2 m stands about 1.32 mm farther out than at infinity, well past the
  // 0.5 mm that bring the warning.
  expect(answer()).toBe('Take out1.32 mm')
  expect(screen.getByText('Check mount and adapter first')).toBeVisible()
})

it('opens whatever stands in a link', () => {
  const nonsense = {
    lens: 7,
    focalLengthMm: 'abc',
    closestFocusMm: -1,
    diopters: [null, { strength: 99 }],
    mount: '<b>',
    film: 'x',
    frameRate: 0,
    value: 1e99,
    rolls: [{ lengthMm: 'a' }, 5],
    measure: 'yards',
    camera: 'Gone',
    mode: 'Lost',
    widthMm: 0,
    heightMm: {},
    imageCircleMm: [],
    chartDistanceMm: null,
    scaleReadingMm: 0,
    isAtInfinity: 'yes',
  }
  for (const page of [
    DiopterCalculatorRoute,
    FilmLengthCalculatorRoute,
    LensCoverageRoute,
    ShimmingGuideRoute,
  ]) {
    const { container, unmount } = open(page, nonsense)
    // Looks at text content alone. The "Infinity" of the shimming guide is an `aria-label` and
    // doesn't count, nor do the values of inputs.
    expect(container).not.toHaveTextContent(/NaN|Infinity|undefined|null/)
    unmount()
  }
})

it('shows the picture of an anamorphic lens as wide as it is seen', () => {
  open(DofSimulatorRoute, { lens: 'Wide 50mm', focalLength: 50 })
  // The squeeze of 2 doubles 36 mm to 72. At 50 mm that makes 2 · atan(36 / 50) = 71.5° across.
  expect(screen.getByRole('img', { name: 'What the camera sees' }).style.aspectRatio).toBe('72 / 24')
  expect(screen.getByText('71.5° × 27.0°')).toBeVisible()
})

it('squeezes frame lines as the lens does that somebody chooses for them', async () => {
  const onChange = vi.fn()
  open(() => <CameraRow cam="" sm="" lens="" sq={1} hasCircle onChange={onChange} />)
  await choose('Image circle of', 'Wide 50mm')
  await choose('Image circle of', 'Large 40mm')
  // The spherical lens has to send `sq: 1` itself, or the 2 of the lens before would stay.
  expect(onChange.mock.calls).toEqual([[{ lens: 'Wide 50mm', sq: 2 }], [{ lens: 'Large 40mm', sq: 1 }]])
})

it('moves the focus to where the lens that somebody takes from a comparison reaches', async () => {
  const compared = { lens: 'Large 40mm', focalLength: 40, aperture: 2.8 }
  // The focus of 0.2 m is nearer than the 0.4 m noted for this lens, so taking it has to move the
  // focus.
  open(DofSimulatorRoute, { focusDistance: 0.2, compared })
  const lens = await screen.findByRole('region', { name: '40 mm, T2.8' })
  fireEvent.click(within(lens).getByRole('button', { name: 'Use this' }))
  expect(await screen.findByRole('button', { name: /^Focus / })).toHaveAccessibleName('Focus 0.36 m')
})

it('shows every figure of a link at once, not those of the setup before', () => {
  const hyperfocal = (setup: object) => {
    const { unmount } = open(DofSimulatorRoute, setup)
    const shown = screen.getByText('Hyperfocal').parentElement?.textContent
    unmount()
    return shown
  }
  // At the same aperture these two differ about sixteenfold. Both are read right after rendering,
  // without waiting, so a figure that lags behind would show.
  expect(hyperfocal({ focalLength: 100, aperture: 2.8 })).not.toBe(
    hyperfocal({ focalLength: 25, aperture: 2.8 }),
  )
})
