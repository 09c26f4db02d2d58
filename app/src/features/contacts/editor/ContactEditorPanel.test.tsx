import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { ContactEditorPanel } from './ContactEditorPanel'

vi.mock('@/shared/services/imageProcessor', () => ({ compressImageToWebp: async (file: Blob) => file }))
// What importing it does after a deployment, and without a network.
vi.mock('@/shared/components/ImageCropper', () => ({
  get ImageCropper() {
    throw new TypeError('Failed to fetch dynamically imported module')
  },
}))

it('keeps what was typed where the code that cuts its picture is missing', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const user = userEvent.setup()
  render(<ContactEditorPanel contact={{}} onSaved={() => {}} onClose={() => {}} />)
  await user.type(screen.getByRole('textbox', { name: 'Name' }), 'Ida Moor')
  await user.upload(screen.getByLabelText('Picture'), new File(['x'], 'ida.png', { type: 'image/png' }))
  expect(await screen.findByText(/^Picture couldn't be displayed/)).toBeVisible()
  expect(screen.getByRole('textbox', { name: 'Name' })).toHaveValue('Ida Moor')
})
