import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { Popover } from './Popover'
import { TextField } from './TextField'

function Channel() {
  const [channel, setChannel] = useState('')
  return (
    <Popover label="Wireless" trigger={<button type="button">On {channel}</button>}>
      <TextField label="Channel" value={channel} onChange={setChannel} />
    </Popover>
  )
}

it('keeps what was typed when Escape closes it', async () => {
  render(<Channel />)
  await userEvent.click(screen.getByRole('button', { name: 'On' }))
  await userEvent.type(screen.getByLabelText('Channel'), '5{Escape}')
  expect(screen.queryByLabelText('Channel')).toBeNull()
  expect(screen.getByRole('button', { name: 'On 5' })).toBeVisible()
})
