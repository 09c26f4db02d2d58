import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { PublishDialog } from './PublishDialog'

vi.mock('./useIsLinkDead', () => ({ useIsLinkDead: () => false }))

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
      facts="today"
      {...{ sheet, ahead }}
      collect={() => Promise.reject()}
      nameFile={async () => ''}
      editSheet={ignore}
      onClose={ignore}
    />,
    { wrapper: MemoryRouter },
  )
  expect(screen.queryAllByRole('button', { name: 'Copy link' })).toHaveLength(links)
})
