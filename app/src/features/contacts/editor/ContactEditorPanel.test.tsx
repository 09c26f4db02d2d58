/*
 * Tests the contact editor panel through what a user sees and types. One test replaces the picture
 * cropper by a module that fails at first and loads later; the others check where the focus goes
 * between fields and that a note which is too long stops the save. The failure is steered by a
 * shared mock function that the first test switches over.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { toastStore } from '@/shared/services/showToast'
import { ContactEditorPanel } from './ContactEditorPanel'

// Hands the file back as it is, so no real image has to be decoded.
vi.mock('@/shared/services/imageProcessor', () => ({ compressImageToWebp: async (file: Blob) => file }))
/**
 * Hoisted because vi.mock is moved above the imports, and its factory needs this function to exist
 * by then.
 */
const isMissing = vi.hoisted(() => vi.fn(() => true))
// A getter asks isMissing on each access, so the same mocked module can fail first and work
// afterwards.
vi.mock('@/shared/components/ImageCropper', () => ({
  get ImageCropper() {
    // What importing it does after a deployment, and without a network.
    if (isMissing()) throw new TypeError('Failed to fetch dynamically imported module')
    return () => 'the cropper'
  },
}))

it('keeps what was typed where the code that cuts its picture is missing, and tries again for the next one', async () => {
  // Just Date is faked: real timers keep running for the typing and waiting below.
  vi.useFakeTimers({ toFake: ['Date'] })
  vi.spyOn(console, 'error').mockReturnValue()
  vi.stubGlobal('fetch', async () => new Response()) // The server is there, its old code is not.
  const user = userEvent.setup()
  render(<ContactEditorPanel contact={{}} onSaved={() => {}} onClose={() => {}} />)
  await user.type(screen.getByRole('textbox', { name: 'Name' }), 'Ida Moor')
  const choose = () =>
    user.upload(screen.getByLabelText('Picture'), new File(['x'], 'ida.png', { type: 'image/png' }))
  await choose()
  await vi.waitFor(() => expect(toastStore.getState()).toMatchObject([{ title: 'Dialog failed to load' }]))
  isMissing.mockReturnValue(false)
  // Moves the clock on by five seconds without waiting for them, before the picture is chosen
  // again.
  vi.setSystemTime(Date.now() + 5000)
  await choose()
  expect(await screen.findByText('the cropper')).toBeVisible()
  expect(screen.getByRole('textbox', { name: 'Name' })).toHaveValue('Ida Moor')
})

it('loses nothing that is typed from field to field with Tab, also where a button stands between them', async () => {
  const user = userEvent.setup()
  render(<ContactEditorPanel contact={{}} onSaved={() => {}} onClose={() => {}} />)
  await user.click(screen.getByRole('textbox', { name: 'Name' }))
  // All in one go without looking for the fields, so each Tab has to land in the next text field
  // for the values to arrive.
  await user.keyboard('Lena Vogt{Tab}0171 555{Tab}lena@example.com')
  expect(screen.getByRole('textbox', { name: 'Phone' })).toHaveValue('0171 555')
  expect(screen.getByRole('textbox', { name: 'Email' })).toHaveValue('lena@example.com')
})

it('takes what is typed after "Another number" into the new field', async () => {
  const user = userEvent.setup()
  render(
    <ContactEditorPanel contact={{ name: 'Lena', phones: ['1'] }} onSaved={() => {}} onClose={() => {}} />,
  )
  await user.click(screen.getByRole('button', { name: 'Another number' }))
  // Types without a click first, so it depends on the button having moved the focus to the new
  // row.
  await user.keyboard('0171 555')
  expect(screen.getByRole('textbox', { name: 'Phone 2' })).toHaveValue('0171 555')
})

it('says that a pasted note is too long, as other devices would refuse the contact', async () => {
  const user = userEvent.setup()
  const onSaved = vi.fn()
  render(<ContactEditorPanel contact={{ name: 'Lena' }} onSaved={onSaved} onClose={() => {}} />)
  await user.click(screen.getByRole('textbox', { name: 'Notes' }))
  // Pasted, as typing 60,000 characters one by one would be slow.
  await user.paste('x'.repeat(60_000))
  await user.click(screen.getByRole('button', { name: 'Save' }))
  expect(screen.getByText(/50,000 characters fit in here, and these are 60,000/)).toBeVisible()
  // The message alone is not enough: the contact must not have been saved either.
  expect(onSaved).not.toHaveBeenCalled()
})
