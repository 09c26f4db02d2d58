import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { createProject, updateProject } from '@/core/projects'
import { uploadCallSheetToStorage, withoutLink } from '@/data/call-sheets/services/uploadCallSheet'
import { PublishDialog } from './PublishDialog'

vi.mock('./useIsLinkDead', () => ({ useIsLinkDead: () => false }))
vi.mock('@/data/auth', async (load) => ({ ...(await load<object>()), useCurrentUid: () => 'me' }))
vi.mock('@/data/pdf', () => ({ makeDocument: async () => new Blob() }))
vi.mock('@/data/call-sheets/services/uploadCallSheet', async (load) => ({
  ...(await load<object>()),
  uploadCallSheetToStorage: vi.fn(async () => ''),
}))

const published = { url: 'https://a/b.pdf', folder: 'a', fileName: 'b.pdf', at: '2026-02-18T20:00:00Z' }

it.each([
  ['offers the link while the crew reads the sheet as it is', 'tomorrow', 1],
  ['offers no link as the next step once the days ahead are planned otherwise', 'the day after', 0],
])('%s', (_, ahead, links) => {
  const sheet = { id: 's', published: { ...published, facts: 'today', ahead: 'tomorrow' } }
  const ignore = () => {}
  render(
    <PublishDialog
      projectId="p"
      language="en"
      subject=""
      people={[]}
      everybody={[]}
      facts={{ facts: 'today', ahead, scenes: '' }}
      sheet={sheet}
      collect={() => Promise.reject()}
      nameFile={async () => ''}
      editSheet={ignore}
      onClose={ignore}
    />,
    { wrapper: MemoryRouter },
  )
  expect(screen.queryAllByRole('button', { name: 'Copy link' })).toHaveLength(links)
})

it('publishes under the address that a colleague gave the sheet while its paper was made', async () => {
  const sheet = { id: 's' }
  createProject({ id: 'p', callSheets: [sheet] } as never)
  const ignore = () => {}
  render(
    <PublishDialog
      projectId="p"
      language="en"
      subject=""
      people={[]}
      everybody={[]}
      facts={{ facts: '', ahead: '', scenes: '' }}
      sheet={sheet}
      collect={async () => {
        updateProject('p', (project) => ({ ...project, callSheets: [{ ...sheet, published }] }))
        return {} as never
      }}
      nameFile={async () => ''}
      editSheet={ignore}
      onClose={ignore}
    />,
    { wrapper: MemoryRouter },
  )
  await userEvent.click(screen.getByRole('button', { name: 'Generate & Publish' }))
  await waitFor(() => expect(uploadCallSheetToStorage).toHaveBeenCalledOnce())
  expect(vi.mocked(uploadCallSheetToStorage).mock.lastCall?.[2]).toMatchObject({
    folder: 'a',
    fileName: 'b.pdf',
  })
})

it('remembers who has a paper by mail that was taken down before the next one', async () => {
  const mailed = { ...published, facts: '[["2026-02-17","slip"]]', mailedTo: ['tilda@example.org'] }
  let sheet = withoutLink({ id: 's', published: mailed })
  expect(sheet.published).toBeUndefined()
  createProject({ id: 'q', callSheets: [sheet] } as never)
  render(
    <PublishDialog
      projectId="q"
      language="en"
      subject=""
      people={[{ id: 'tilda', name: 'Tilda', email: 'tilda@example.org' }]}
      everybody={[]}
      facts={{ facts: '', ahead: '', scenes: '' }}
      sheet={sheet}
      collect={async () => ({}) as never}
      nameFile={async () => ''}
      editSheet={(change) => {
        sheet = change(sheet)
      }}
      onClose={() => {}}
    />,
    { wrapper: MemoryRouter },
  )
  expect(screen.getByText(/^1 person still has this sheet/)).toBeInTheDocument()
  await userEvent.click(screen.getByRole('button', { name: 'Generate & Publish' }))
  await waitFor(() =>
    expect(sheet).toMatchObject({ published: { called: mailed.mailedTo, calledFor: ['2026-02-17'] } }),
  )
  expect(sheet).not.toHaveProperty('_withdrawn')
})
