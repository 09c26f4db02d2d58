import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Trash2 } from 'lucide-react'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import { imageStorageService } from '@/shared/services/imageStorageService'
import {
  Avatar,
  Button,
  Combobox,
  ConfirmDialog,
  DeleteButton,
  Dialog,
  IconButton,
  InlineErrorMessage,
  Menu,
  Notice,
  NumberInput,
  OnlineOnlyTooltip,
  PromptModal,
  SearchField,
  Segmented,
  Stepper,
  TabNoticeBanner,
  TextField,
  TimeInput,
  TypeaheadInput,
} from '.'
import { DietaryFields } from './DietaryFields'

const ignore = () => {}

function Rename({ onSave }: { onSave: (name: string) => void }) {
  const [isOpen, setIsOpen] = useState(false)
  const [name, setName] = useState('Kaltes Ufer')
  return (
    <>
      <Button onClick={() => setIsOpen(true)}>Rename</Button>
      <Dialog
        isOpen={isOpen}
        onClose={() => setIsOpen(false)}
        title="Rename project"
        onSubmit={() => onSave(name)}
        actions={<Button type="submit">Save</Button>}
      >
        <TextField label="Name" value={name} onChange={setName} />
      </Dialog>
    </>
  )
}

it('a dialog starts in its first field, sends by Enter, and gives focus back', async () => {
  const save = vi.fn()
  render(<Rename onSave={save} />)
  await userEvent.click(screen.getByText('Rename'))
  const field = screen.getByLabelText('Name')
  expect(screen.getByRole('dialog', { name: 'Rename project' })).toBeInTheDocument()
  await waitFor(() => expect(field).toHaveFocus())
  await userEvent.keyboard('!{Enter}')
  expect(save).toHaveBeenCalledWith('Kaltes Ufer!')
  // The first Escape takes back what was typed since Enter, the second closes.
  await userEvent.keyboard('?{Escape}')
  expect(field).toHaveValue('Kaltes Ufer!')
  await userEvent.keyboard('{Escape}')
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect(screen.getByText('Rename')).toHaveFocus()
})

function Notes() {
  const [isOpen, setIsOpen] = useState(false)
  return (
    <>
      <button type="button" onClick={() => setIsOpen(true)}>
        Write
      </button>
      {isOpen && (
        <Dialog isOpen onClose={() => setIsOpen(false)} title="Notes">
          <TextField label="Note" value="" onChange={() => {}} autoFocus />
        </Dialog>
      )}
    </>
  )
}

it('a dialog gives the focus back that a field in it took at once', async () => {
  render(<Notes />)
  await userEvent.click(screen.getByText('Write'))
  await waitFor(() => expect(screen.getByLabelText('Note')).toHaveFocus())
  await userEvent.keyboard('{Escape}')
  await waitFor(() => expect(screen.getByText('Write')).toHaveFocus())
})

function EditItem({ onSave, onClose }: { onSave: (field: object) => void; onClose: () => void }) {
  const [name, setName] = useState('Tape')
  const change = (next: string) => {
    onSave({ name: next })
    setName(next)
  }
  return (
    <Dialog isOpen savesAtOnce onClose={onClose} title="Edit item">
      <TextField label="Name" value={name} onChange={change} />
      <Stepper label="Quantity" value={1} onChange={(quantity) => onSave({ quantity })} />
      <TimeInput label="Pickup" value="" onChange={(pickup) => onSave({ pickup })} />
    </Dialog>
  )
}

it('closes a dialog that saves each letter with Escape, and takes nothing back', async () => {
  const saved = {}
  const onClose = vi.fn()
  render(<EditItem onSave={(field) => Object.assign(saved, field)} onClose={onClose} />)
  await userEvent.type(await screen.findByLabelText('Name'), 's')
  await userEvent.type(screen.getByLabelText('Quantity'), '2')
  await userEvent.type(screen.getByLabelText('Pickup'), '18:45')
  await userEvent.keyboard('{Escape}')
  expect(onClose).toHaveBeenCalledTimes(1)
  expect(saved).toEqual({ name: 'Tapes', quantity: 2, pickup: '18:45' })
})

it('a dangerous question starts at the safe answer', async () => {
  const confirm = vi.fn()
  const cancel = vi.fn()
  render(<ConfirmDialog isOpen title="Delete?" isDestructive onConfirm={confirm} onCancel={cancel} />)
  await waitFor(() => expect(screen.getByText('Cancel')).toHaveFocus())
  await userEvent.keyboard('{Enter}')
  expect(cancel).toHaveBeenCalledOnce()
  expect(confirm).not.toHaveBeenCalled()
})

it('a dialog takes only presses that began in it, and their rest', async () => {
  const confirm = vi.fn()
  const below = vi.fn()
  const page = (isOpen: boolean) => (
    <>
      <Button onClick={below}>Below</Button>
      <ConfirmDialog
        {...{ isOpen }}
        title="Send it?"
        confirmText="Send"
        onConfirm={confirm}
        onCancel={ignore}
      />
    </>
  )
  const { rerender } = render(page(true))
  const send = await screen.findByText('Send')
  fireEvent.click(send, { detail: 2 })
  expect(fireEvent.keyDown(send, { key: 'Enter', repeat: true })).toBe(false)
  expect(confirm).not.toHaveBeenCalled()
  fireEvent.click(send, { detail: 1 })
  fireEvent.click(send, { detail: 2 })
  expect(confirm).toHaveBeenCalledTimes(2)
  rerender(page(false))
  fireEvent.click(screen.getByText('Below'), { detail: 2 })
  expect(below).not.toHaveBeenCalled()
  fireEvent.click(screen.getByText('Below'), { detail: 1 })
  expect(below).toHaveBeenCalledOnce()
})

it.each([
  ['menuitem', {}],
  ['menuitemcheckbox', { checked: false, closes: true }],
])('the second tap on a %s reaches nothing that stands below the closed menu', async (role, entry) => {
  const below = vi.fn()
  const select = vi.fn()
  render(
    <>
      <Button onClick={below}>Below</Button>
      <Menu
        defaultOpen
        trigger={<Button>More</Button>}
        items={[{ label: 'Duplicate', onSelect: select, ...entry }]}
      />
    </>,
  )
  fireEvent.click(await screen.findByRole(role), { detail: 1 })
  fireEvent.click(screen.getByText('Below'), { detail: 2 })
  expect([select.mock.calls.length, below.mock.calls.length]).toEqual([1, 0])
  fireEvent.click(screen.getByText('Below'), { detail: 1 })
  expect(below).toHaveBeenCalledOnce()
})

it('has lines between the entries of a menu alone, whatever else is left out', async () => {
  const [copy, move] = ['Copy', 'Move'].map((label) => ({ label, onSelect: ignore }))
  const items = [null, 'line', null, 'line', copy, 'line', null, 'line', move, 'line', null, 'line'] as const
  render(<Menu defaultOpen trigger={<Button>More</Button>} items={items} />)
  const menu = await screen.findByRole('menu')
  const parts = [...menu.querySelectorAll('[role="menuitem"], [role="separator"]')]
  expect(parts.map(({ textContent }) => textContent)).toEqual(['Copy', '', 'Move'])
})

it.each([
  ['button', (remove: () => void) => <DeleteButton label="Delete lens" onDelete={remove} />],
  [
    'menuitem',
    (remove: () => void) => (
      <Menu
        defaultOpen
        trigger={<Button>More</Button>}
        items={[{ label: 'Delete lens', asksFirst: true, onSelect: remove }]}
      />
    ),
  ],
])('a %s deletes with the second press, not with the second tap of a double one', async (role, make) => {
  const remove = vi.fn()
  render(make(remove))
  await screen.findByRole(role, { name: 'Delete lens' })
  const tap = (detail: number, timeStamp: number) => {
    const press = new MouseEvent('click', { bubbles: true, detail })
    Object.defineProperty(press, 'timeStamp', { value: timeStamp })
    // It is still there after a double tap: what closes seems to be done.
    fireEvent(screen.getByRole(role), press)
    return remove.mock.calls.length
  }
  expect([tap(1, 5000), tap(2, 5150), tap(1, 6500)]).toEqual([0, 0, 1])
})

it('begins with nothing that ends or decides something', async () => {
  const actions = (
    <>
      <Button data-careful>Withdraw link</Button>
      <Button>Copy link</Button>
    </>
  )
  render(
    <Dialog isOpen title="Report" onClose={ignore} actions={actions}>
      The crew reads it. <Button data-careful>Approve</Button>
    </Dialog>,
  )
  await waitFor(() => expect(screen.getByText('Copy link')).toHaveFocus())
})

it('a prompt sends only a text that fits', async () => {
  const confirm = vi.fn()
  const validate = (text: string) => (text === 'taken' ? 'Choose another name.' : undefined)
  render(<PromptModal isOpen title="New folder" validate={validate} onConfirm={confirm} onCancel={ignore} />)
  const field = screen.getByRole('textbox', { name: 'New folder' })
  await userEvent.type(field, 'taken{Enter}')
  expect(screen.getByText('Choose another name.')).toBeInTheDocument()
  expect(confirm).not.toHaveBeenCalled()
  await userEvent.clear(field)
  await userEvent.type(field, ' Cables {Enter}')
  expect(confirm).toHaveBeenCalledWith('Cables')
})

it('a button that can’t be used can be reached and does nothing', async () => {
  const click = vi.fn()
  const submit = vi.fn((event) => event.preventDefault())
  render(
    <form onSubmit={submit}>
      <Button type="submit" disabledReason="Requires a connection" onClick={click}>
        Share
      </Button>
    </form>,
  )
  await userEvent.tab()
  expect(screen.getByText('Share')).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  expect(click).not.toHaveBeenCalled()
  expect(submit).not.toHaveBeenCalled()
})

it('a button keeps the focus when what was missing is there', () => {
  const { rerender } = render(<Button disabledReason="Name it first">Send</Button>)
  screen.getByRole('button').focus()
  rerender(<Button disabledReason={undefined}>Send</Button>)
  expect(screen.getByRole('button')).toHaveFocus()
})

it('a stepper keeps its value where a bar code is scanned into it', async () => {
  const change = vi.fn()
  const refuse = vi.fn()
  render(<Stepper aria-label="Quantity" value={1} max={9999} onChange={change} onTooMuch={refuse} />)
  const field = screen.getByLabelText('Quantity')
  await userEvent.clear(field)
  await userEvent.type(field, '4012345678901{Enter}')
  expect(refuse).toHaveBeenCalledTimes(1)
  expect(change).not.toHaveBeenCalled()
  expect(field).toHaveValue('1')
})

it('a stepper stays within its range', async () => {
  const change = vi.fn()
  const { rerender } = render(<Stepper aria-label="Quantity" value={1} max={9} onChange={change} />)
  expect(screen.getByLabelText('One less')).toBeDisabled()
  const field = screen.getByLabelText('Quantity')
  await userEvent.clear(field)
  await userEvent.type(field, '12{Enter}')
  expect(change).toHaveBeenLastCalledWith(9)
  await userEvent.type(field, '{ArrowUp}')
  expect(change).toHaveBeenLastCalledWith(2)
  rerender(<Stepper aria-label="Quantity" value={1} allowsFractions onChange={change} />)
  await userEvent.clear(field)
  await userEvent.type(field, '1,5{Enter}')
  expect(change).toHaveBeenLastCalledWith(1.5)
  // Of several things that differ: they can all get the least value too.
  rerender(<Stepper aria-label="Quantity" value={undefined} onChange={change} />)
  expect(field).toHaveValue('')
  await userEvent.type(field, '1{Enter}')
  expect(change).toHaveBeenLastCalledWith(1)
})

it('the arrow keys change a segmented choice', async () => {
  const change = vi.fn()
  const segments = ['All', 'Temporary'].map((label) => ({ value: label, label }))
  render(<Segmented label="Period" value="All" onChange={change} segments={segments} />)
  await userEvent.tab()
  await userEvent.keyboard('{ArrowLeft}')
  expect(change).toHaveBeenCalledWith('Temporary')
  expect(screen.getByText('Temporary')).toHaveFocus()
})

it('a combobox finds an option in spite of a typing error', async () => {
  const change = vi.fn()
  const options = ['Tripod', 'Camera', 'Clamp'].map((label) => ({ value: label, label }))
  render(<Combobox label="Category" value="Tripod" onChange={change} options={options} />)
  const field = screen.getByLabelText('Category')
  await userEvent.clear(field)
  await userEvent.type(field, 'camrea')
  await waitFor(() => expect(screen.getAllByRole('option')).toHaveLength(1))
  await userEvent.keyboard('{Enter}')
  expect(change).toHaveBeenLastCalledWith('Camera')

  change.mockClear()
  await userEvent.clear(field)
  await userEvent.type(field, 'camrea')
  await waitFor(() => expect(screen.getAllByRole('option')).toHaveLength(1))
  await userEvent.tab() // on to the next field
  expect(change).toHaveBeenLastCalledWith('Camera')
})

it('keeps a typed choice while the choices are on their way, also after Enter', async () => {
  const change = vi.fn()
  const field = { label: 'Camera', value: null, onChange: change }
  const { rerender } = render(<Combobox {...field} options={[]} />)
  await userEvent.type(screen.getByLabelText('Camera'), 'alexa{Enter}')
  rerender(<Combobox {...field} options={[{ value: 'a', label: 'ALEXA 35' }]} />)
  await screen.findByRole('option')
  await userEvent.keyboard('{Enter}')
  expect(change).toHaveBeenLastCalledWith('a')
})

it('a combobox that starts open waits for its choices, but not once somebody has gone on', async () => {
  const field = { label: 'Camera', value: null, onChange: ignore, startsOpen: true }
  const options = [{ value: 'a', label: 'ALEXA 35' }]
  const { rerender, unmount } = render(<Combobox {...field} options={[]} />)
  screen.getByLabelText('Camera').focus()
  expect(screen.queryByRole('listbox')).toBeNull()
  rerender(<Combobox {...field} options={options} />)
  await userEvent.click(await screen.findByRole('option'))
  await waitFor(() => expect(screen.queryByRole('option')).toBeNull())
  unmount()

  const late = render(<Combobox {...field} options={[]} />)
  screen.getByLabelText('Camera').focus()
  await userEvent.tab()
  late.rerender(<Combobox {...field} options={options} />)
  expect(screen.queryByRole('option')).toBeNull()
})

interface AddProps {
  onSelect: (suggestion: { id: string }) => void
  onSubmit: (text: string) => void
}

function Add(props: AddProps) {
  const [text, setText] = useState('')
  const names = text ? ['V-Mount 98 Wh', 'V-Mount 150 Wh'] : []
  const suggestions = names.map((name) => ({ id: name, name }))
  return (
    <TypeaheadInput {...props} aria-label="Add" value={text} onChange={setText} suggestions={suggestions} />
  )
}

it('suggestions are chosen by keys; any other text is sent as it is', async () => {
  const select = vi.fn()
  const submit = vi.fn()
  render(<Add onSelect={select} onSubmit={submit} />)
  const field = screen.getByLabelText('Add')
  await userEvent.type(field, 'v{Enter}')
  expect(submit).toHaveBeenCalledWith('v', false)
  await userEvent.type(field, '-{ArrowDown}{ArrowDown}{Enter}')
  expect(select).toHaveBeenCalledWith({ id: 'V-Mount 150 Wh', name: 'V-Mount 150 Wh' })
  expect(screen.queryByRole('option')).toBeNull()
})

it('a number field shows what is typed until focus leaves', async () => {
  render(<NumberInput aria-label="Watts" value={0} onChange={ignore} />)
  const field = screen.getByLabelText('Watts')
  expect(field).toHaveValue(0)
  await userEvent.clear(field)
  expect(field).toHaveValue(null)
  await userEvent.tab()
  expect(field).toHaveValue(0)
})

function Search() {
  const [value, setValue] = useState('arri')
  return <SearchField label="Search" value={value} onChange={setValue} />
}

it('an emptied search field takes the next search', async () => {
  render(<Search />)
  await userEvent.click(screen.getByLabelText('Clear search'))
  await userEvent.keyboard('sony')
  expect(screen.getByRole('searchbox')).toHaveValue('sony')
})

it('a closed notice stays away in this tab', async () => {
  const banner = <TabNoticeBanner storageKey="hint" title="New here" />
  const { unmount } = render(banner)
  expect(screen.getByRole('note', { name: 'New here' })).toBeInTheDocument()
  await userEvent.click(screen.getByLabelText('Dismiss'))
  unmount()
  render(banner)
  expect(screen.queryByText('New here')).toBeNull()
})

it('shows the words of any failure', () => {
  const { rerender, container } = render(<InlineErrorMessage message={new Error('Disk full')} />)
  expect(screen.getByRole('alert')).toHaveTextContent('Disk full')
  rerender(<InlineErrorMessage message="" />)
  expect(container).toBeEmptyDOMElement()
})

it('a picture that is no longer on the device gives way to a sign', async () => {
  vi.spyOn(imageStorageService, 'getImage').mockResolvedValue(null)
  render(<Avatar src="{OPFS}:images/gone.webp" />)
  expect(await screen.findByRole('img', { name: 'User avatar' })).toBeInTheDocument()
})

it('marks a control that needs the network while there is none', () => {
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  const t = (key: string, fallback = '') => (key === 'sync.later' ? 'Later' : fallback)
  const show = (message?: string) => (
    <OnlineOnlyTooltip t={t} message={message} featureName="sync">
      <Button>Sync</Button>
    </OnlineOnlyTooltip>
  )
  const { rerender } = render(show())
  const control = screen.getByText('Sync')
  expect(control).toHaveAttribute('aria-disabled', 'true')
  expect(control).toHaveAttribute('data-feature', 'sync')
  expect(control).toHaveAttribute('title', 'Requires connection — try again when online')
  rerender(show('sync.later'))
  expect(control).toHaveAttribute('title', 'Later')
  rerender(show('Sign in first.'))
  expect(control).toHaveAttribute('title', 'Sign in first.')
})

it('what somebody eats begins with what their contact says, so that a typed diet drops no allergy', async () => {
  const change = vi.fn()
  render(<DietaryFields profile={undefined} inherited={{ allergies: ['peanuts'] }} onChange={change} />)
  await userEvent.type(screen.getByLabelText('Diets'), 'vegan')
  expect(change).toHaveBeenLastCalledWith({ diets: ['vegan'], allergies: ['peanuts'], notes: '' })
  await userEvent.clear(screen.getByLabelText('Allergies and intolerances'))
  expect(screen.getByText('In contacts: Peanuts')).toBeInTheDocument()
})

function Questions() {
  const [left, setLeft] = useState(['Petersen', 'Brandt'])
  const [name] = left
  const next = () => setLeft(left.slice(1))
  return (
    name && (
      <Notice actions={<Button onClick={next}>Waive</Button>} onClose={next}>
        {name}
      </Notice>
    )
  )
}

it.each(['Waive', 'Dismiss'])(
  'leaves the next message to be read where somebody presses “%s” twice',
  (name) => {
    render(<Questions />)
    for (const detail of [1, 2]) fireEvent.click(screen.getByRole('button', { name }), { detail })
    expect(screen.getByRole('note').textContent).toContain('Brandt')
  },
)

function Rows() {
  const [rows, setRows] = useState(['Petersen', 'Brandt', 'Aydin'])
  const remove = (name: string) => setRows((left) => left.filter((one) => one !== name))
  return rows.map((name) => (
    <IconButton key={name} icon={Trash2} label={`Delete ${name}`} onClick={() => remove(name)} />
  ))
}

it('deletes one row of a list with a double press, not the next one that moves up into its place', () => {
  render(<Rows />)
  const left = () => screen.queryAllByRole('button').map((button) => button.getAttribute('aria-label'))
  const pressFirst = (detail: number) =>
    fireEvent.click(screen.getAllByRole('button')[0] as HTMLElement, { detail })
  pressFirst(1)
  pressFirst(2)
  expect(left()).toEqual(['Delete Brandt', 'Delete Aydin'])
  pressFirst(1)
  expect(left()).toEqual(['Delete Aydin'])
})

function DeletableRows({ answersLater }: { answersLater: boolean }) {
  const [rows, setRows] = useState(['Petersen', 'Brandt', 'Aydin'])
  return (
    <main>
      {rows.map((name) => (
        <DeleteButton
          key={name}
          label={`Delete ${name}`}
          onDelete={() => {
            const remove = () => setRows(rows.filter((one) => one !== name))
            if (answersLater) setTimeout(remove, 50)
            else remove()
          }}
        />
      ))}
      <Button>Add</Button>
    </main>
  )
}

it.each([
  ['at once', false],
  ['once the server has answered', true],
])('leads on from a row that goes %s: the focus was gone with it', async (_, answersLater) => {
  render(<DeletableRows answersLater={answersLater} />)
  screen.getByLabelText('Delete Brandt').focus()
  await userEvent.keyboard('{Enter}{Enter}')
  await waitFor(() => expect(screen.getByLabelText('Delete Aydin')).toHaveFocus())
  await userEvent.keyboard('{Enter}{Enter}')
  await waitFor(() => expect(screen.getByText('Add')).toHaveFocus())
})
