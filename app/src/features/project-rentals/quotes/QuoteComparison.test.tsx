/*
 * Checks that the advice after a comparison is translated. A quote with one line is stored in a
 * new project that has no gear list to match it, the comparison is started by its button, and the
 * page must then show the German sentence and not the English one from the report.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import type { PropsWithChildren } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { createProject, updateProject } from '@/core/projects'
import type { QuoteItem } from '@/data/records/project-sections/parsedRentalQuote'
import { setLocale } from '@/i18n'
import { appContexts } from '@/shared/contexts/appContexts'
import QuoteComparison from './QuoteComparison'

/**
 * Provides the least the page needs to render: an empty device library and a router.
 */
const wrapper = ({ children }: PropsWithChildren) => (
  <appContexts.devices value={{ stockDeviceLibrary: [] } as never}>
    <MemoryRouter>{children}</MemoryRouter>
  </appContexts.devices>
)

it('says what to do after a comparison in the language of the screen', async () => {
  await setLocale('de')
  const { id } = createProject({ name: 'Kaltes Ufer' })
  const items: QuoteItem[] = [{ name: 'Tripod', quantity: 1, dailyRate: 38, lineTotal: null }]
  const dates = { rentalStartDate: null, rentalEndDate: null }
  const parsedRentalQuote = { items, total: null, subtotal: null, ...dates }
  updateProject(id, (project) => ({ ...project, parsedRentalQuote }), { actionDescription: '' })
  render(<QuoteComparison projectId={id} />, { wrapper })
  fireEvent.click(screen.getByText('Vergleichen'))
  // The comparison runs asynchronously, so the text has to be waited for. Its "1" is the tripod,
  // which the project doesn't list.
  expect(await screen.findByText(/^Nicht in deinem Projekt, aber im Angebot: 1\./)).toBeTruthy()
  expect(screen.queryByText(/not in your project/)).toBeNull()
})
