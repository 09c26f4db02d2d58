import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { addRecord } from '@/core/records'
import { projects } from '@/data/records/projects'
import { appContexts } from '@/shared/contexts/appContexts'
import { ProjectSection } from './ProjectSection'
import { useSheetForm } from './useSheetForm'

const Form = () => <ProjectSection form={useSheetForm(null)} />

it('takes name and days from the project that was chosen last, and leaves what somebody typed', async () => {
  const period = (start: string) => [{ id: start, start, end: start }]
  for (const [name, prep, shoot] of [
    ['Ufer', '2027-01-04', '2027-01-05'],
    ['Volta', '2027-02-08', '2027-02-14'],
  ] as const) {
    addRecord(projects, {
      name,
      client: `${name} Film`,
      categories: [],
      temporaryGear: [],
      shootSchedule: { prepPeriods: period(prep), shootingPeriods: period(shoot), returnDays: [] },
    })
  }
  const { Provider } = appContexts.auth
  render(<Form />, {
    wrapper: ({ children }) => <Provider value={{ auth: {} } as never}>{children}</Provider>,
  })
  const user = userEvent.setup()
  const choose = async (name: string) => {
    const field = screen.getByRole('combobox', { name: /Belongs to project/ })
    await user.click(field)
    await user.click(await screen.findByRole('option', { name }))
  }
  await choose('Ufer')
  const company = screen.getByRole('textbox', { name: 'Production company' })
  await user.clear(company)
  await user.type(company, 'Hallig')
  await user.click(screen.getByRole('button', { name: 'Clear' }))
  expect(screen.getByRole('textbox', { name: 'Production' })).toHaveValue('')
  await choose('Volta')
  expect(screen.getByRole('textbox', { name: 'Production' })).toHaveValue('Volta')
  expect(company).toHaveValue('Hallig')
  expect(screen.getByLabelText('First day')).toHaveValue('Mon 8.2.2027')
  expect(screen.getByLabelText('Last day')).toHaveValue('Sun 14.2.2027')
})
