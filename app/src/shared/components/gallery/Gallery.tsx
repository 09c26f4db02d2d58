import { CloudOff, FileDown, ListPlus, Pencil, Plus, ScanQrCode, Share2, Trash2, Undo2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import {
  Badge,
  Button,
  Checkbox,
  Combobox,
  ConfirmDialog,
  Dialog,
  Drawer,
  EmptyState,
  ErrorState,
  GroupHeader,
  IconButton,
  Menu,
  Notice,
  PageHeader,
  PromptModal,
  Provider,
  SearchField,
  Segmented,
  Select,
  Skeleton,
  Slate,
  SlateCell,
  Status,
  Stepper,
  Tabs,
  Tape,
  Tapes,
  TextArea,
  TextField,
  ToggleSwitch,
} from '..'

const ignore = () => {}

function Section({ title, span = 2, children }: { title: string; span?: number; children: ReactNode }) {
  return (
    <section className="ui-card px-3.5 pt-2 pb-3" style={{ gridColumn: `span ${span}` }}>
      <h2 className="mb-2 text-[13px] font-semibold text-quiet">{title}</h2>
      {children}
    </section>
  )
}

const Wrap = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-wrap items-center gap-x-3 gap-y-2">{children}</div>
)

const rentals = [
  { value: 'kranich', label: 'Kranich Verleih', icon: <Provider name="" color={2} short /> },
  { value: 'halde', label: 'Halde Optik', icon: <Provider name="" color={5} short />, detail: '12' },
  { value: 'owned', label: 'Owned', icon: <Provider name="" color={1} short /> },
]
const lenses = Array.from({ length: 2000 }, (_, index) => ({
  value: index,
  label: `Prime ${18 + (index % 100)} mm no. ${index}`,
}))

export function Gallery() {
  const [text, setText] = useState('Kaltes Ufer')
  const [search, setSearch] = useState('')
  const [count, setCount] = useState(4)
  const [period, setPeriod] = useState('all')
  const [on, setOn] = useState(true)
  const [checked, setChecked] = useState(true)
  const [house, setHouse] = useState('kranich')
  const [lens, setLens] = useState<number | null>(3)
  const [tab, setTab] = useState('gear')
  const [open, setOpen] = useState('')
  const close = () => setOpen('')
  return (
    <main className="grid grid-cols-6 gap-2.5 p-3 max-md:flex max-md:flex-col">
      <Section title="Buttons">
        <Wrap>
          <Button variant="primary" icon={FileDown}>
            Export PDF
          </Button>
          <Button icon={Share2}>Share</Button>
          <Button variant="quiet">Cancel</Button>
          <Button variant="danger">Delete</Button>
          <Button className="is-focus">Focus</Button>
          <Button icon={CloudOff} disabledReason="Requires a connection">
            Offline
          </Button>
          <IconButton icon={Undo2} label="Undo" variant="default" />
          <Button size="sm">Small</Button>
          <Button busy>Exporting</Button>
          <Button disabled>Off</Button>
        </Wrap>
      </Section>
      <Section title="Fields">
        <Wrap>
          <SearchField className="w-[150px]" label="Search" value={search} onChange={setSearch} />
          <Stepper aria-label="Quantity" value={count} onChange={setCount} />
          <TextField label="Name" labelEnd="12 left" value={text} onChange={setText} suffix=".pdf" />
          <TextField label="Call" value="07:6" onChange={ignore} error="Enter a time such as 07:45." />
          <Select label="Rental house" value={house} onChange={setHouse} options={rentals} />
          <Combobox label="Lens" value={lens} onChange={setLens} options={lenses} />
          <TextField label="Locked" value="4 mm" onChange={ignore} lockedBy="Nuri Aydin" />
          <TextArea label="Notes" value={text} onChange={setText} />
        </Wrap>
      </Section>
      <Section title="Choice">
        <Wrap>
          <Segmented
            label="Period"
            value={period}
            onChange={setPeriod}
            segments={[
              { value: 'all', label: 'Entire period' },
              { value: 'temp', label: 'Temporary', count: 14 },
            ]}
          />
          <ToggleSwitch aria-label="On" checked={on} onChange={() => setOn(!on)} />
          <ToggleSwitch aria-label="Off" checked={!on} onChange={() => setOn(!on)} />
          <Checkbox aria-label="One" checked={checked} onChange={setChecked} />
          <Checkbox aria-label="Two" checked={!checked} onChange={(value) => setChecked(!value)} />
          <Checkbox checked={false} indeterminate onChange={ignore}>
            Some of them
          </Checkbox>
        </Wrap>
      </Section>
      <Section title="Tape">
        <Wrap>
          <Tapes cameras={[0, 1, 2, 3, 4, 5, 6, 7]} />
          <Tape camera={0} size="md" />
          <Tape camera={1} size="md" />
          <Tape camera={0} size="lg" />
          <Tape camera={null} />
        </Wrap>
      </Section>
      <Section title="Providers">
        <Wrap>
          <Provider name="Owned" color={1} />
          <Provider name="Kranich Verleih" color={2} />
          <Provider name="Nuri Aydin" color={3} />
          <Provider name="Halde Optik" color={5} count={3} />
          <Provider name="Client" color={4} />
        </Wrap>
      </Section>
      <Section title="Status">
        <Wrap>
          <Status level="ring">Needed</Status>
          <Status level="half">Requested</Status>
          <Status level="full">Approved</Status>
          <Status level="struck">Canceled</Status>
          <Status level="triangle">Conflict</Status>
        </Wrap>
      </Section>
      <Section title="Badges" span={3}>
        <Wrap>
          <Badge>Custom</Badge>
          <Badge tone="warning">TEMP</Badge>
          <Badge tone="success">Paid</Badge>
          <Badge tone="error">Overdue</Badge>
          <Badge tone="info">Sent</Badge>
          <Badge tone="brand">Draft</Badge>
        </Wrap>
      </Section>
      <Section title="Menus and dialogs" span={3}>
        <Wrap>
          <Menu
            trigger={<Button>Actions</Button>}
            items={[
              { label: 'Edit', icon: Pencil, detail: 'E' },
              { label: 'Move to', items: [{ label: 'Camera' }, { label: 'Lighting' }] },
              { label: 'Share', icon: Share2, disabledReason: 'Requires a connection' },
              { label: 'Show prices', checked: on, onSelect: () => setOn(!on) },
              { label: 'Delete', icon: Trash2, danger: true },
            ]}
          />
          <Button onClick={() => setOpen('dialog')}>Dialog</Button>
          <Button onClick={() => setOpen('confirm')}>Confirm</Button>
          <Button onClick={() => setOpen('prompt')}>Prompt</Button>
          <Button onClick={() => setOpen('drawer')}>Drawer</Button>
        </Wrap>
      </Section>
      <section className="ui-card overflow-hidden" style={{ gridColumn: 'span 6' }}>
        <GroupHeader
          name="Row states"
          count={7}
          isOpen={on}
          onToggle={setOn}
          actions={
            <>
              <IconButton icon={Plus} label="Add item" size="sm" />
              <Button icon={ListPlus} variant="quiet" size="sm" className="multi">
                <span>Add multiple</span>
              </Button>
              <IconButton icon={ScanQrCode} label="Scan QR to add" size="sm" />
            </>
          }
        />
        <Tabs
          label="Project"
          activeId={tab}
          onSelect={setTab}
          tabs={[
            { id: 'general', label: 'General', group: 'a' },
            { id: 'gear', label: 'Gear List', group: 'b', count: 96 },
            { id: 'power', label: 'Power Summary', group: 'b' },
            { id: 'a', label: 'A Cam', icon: <Tape camera={0} size="md" decorative />, cameraClass: 'cam-a' },
          ]}
          panelClassName="p-4"
        >
          <Slate>
            <SlateCell caption="Shoot day" unit="of 40">
              13
            </SlateCell>
            <SlateCell caption="Total draw" unit="W">
              107.4
            </SlateCell>
          </Slate>
        </Tabs>
      </section>
      <Section title="Page head" span={3}>
        <PageHeader
          title="Device Library"
          subtitle="5,214 devices"
          breadcrumbs={[{ label: 'Gear', to: '/' }, { label: 'Device Library' }]}
          actions={<Button variant="primary">New device</Button>}
        />
        <Notice tone="warning" title="Compatibility warnings" onClose={ignore}>
          The Cine RT needs a free LBUS port. Both are taken by the motors.
        </Notice>
        <div className="h-3" />
        <Skeleton lines={3} />
      </Section>
      <Section title="Empty and failed" span={3}>
        <EmptyState
          illustration="case"
          title="Nothing on your shelf yet"
          description="Add what you own, and lists name it first."
          action={{ label: 'Add gear', onClick: ignore }}
        />
        <ErrorState
          title="Dialog failed to load"
          description="This dialog could not load. Refresh the page and try again."
          primaryAction={{ label: 'Refresh page', onClick: ignore }}
        />
      </Section>
      <Dialog
        isOpen={open === 'dialog'}
        onClose={close}
        title="Export gear list"
        summary="66 of 96 items"
        onSubmit={close}
        actions={
          <>
            <Button onClick={close}>Cancel</Button>
            <Button variant="primary" type="submit" icon={FileDown}>
              Export PDF
            </Button>
          </>
        }
      >
        <TextField label="File name" value={text} onChange={setText} suffix=".pdf" />
        <Select label="Rental house" value={house} onChange={setHouse} options={rentals} />
        <Checkbox checked={checked} onChange={setChecked}>
          Provider column
        </Checkbox>
        <Button onClick={() => setOpen('confirm')}>Delete everything</Button>
      </Dialog>
      <ConfirmDialog
        isOpen={open === 'confirm'}
        title="Delete Kaltes Ufer?"
        message="The project moves to the trash and stays there for 30 days."
        confirmText="Delete project"
        isDestructive
        onConfirm={close}
        onCancel={close}
      />
      <PromptModal
        isOpen={open === 'prompt'}
        title="Rename project"
        label="Name"
        initialValue={text}
        onConfirm={close}
        onCancel={close}
      />
      <Drawer isOpen={open === 'drawer'} onClose={close} title="Batteries" actions={<Button>Done</Button>}>
        <p>Everything that fits this camera.</p>
      </Drawer>
    </main>
  )
}
