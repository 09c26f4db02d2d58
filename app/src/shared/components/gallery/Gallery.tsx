/*
 * Lays out the shared components on one page, filled with made-up sample data, with many of them
 * in several states at once. The constants at the top are built once and serve as options, rows
 * and schedules, while `Gallery` keeps the values that can be changed by hand. Several components
 * share one state on purpose of the display, so a change in one shows in others. Overlays hang on
 * the single `open` string, and handlers that have nothing to do here get `ignore` or `close`.
 * Nothing entered is saved by this component; it lives in its state alone.
 */
import {
  CloudOff,
  Ellipsis,
  FileDown,
  GripVertical,
  ListPlus,
  Pencil,
  Plus,
  ScanQrCode,
  Share2,
  Trash2,
  Undo2,
} from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useTranslation } from '@/i18n'
import {
  Avatar,
  Badge,
  BatteryStrip,
  BulkBar,
  Button,
  Checkbox,
  Combobox,
  ConfirmDialog,
  DeleteButton,
  Dialog,
  DietaryBadges,
  DiffBadge,
  DownloadButton,
  Drawer,
  EmptyState,
  ErrorState,
  FileUploader,
  GroupHeader,
  IconButton,
  Menu,
  Notice,
  OnlineOnlyTooltip,
  PageHeader,
  Popover,
  PowerTile,
  PromptModal,
  Provider,
  Scale,
  type ScheduleDay,
  ScheduleStrip,
  SearchField,
  Segmented,
  Select,
  SignatureUpload,
  Skeleton,
  Slate,
  SlateCell,
  StatCard,
  Status,
  Stepper,
  Table,
  Tabs,
  Tape,
  Tapes,
  TextArea,
  TextField,
  TimeInput,
  ToggleSwitch,
  TypeaheadInput,
} from '..'
import { DayField, MomentField } from '../DayField'
import { GroupedList } from '../GroupedList'
import { SortableItem, SortableList } from '../SortableItem'
import { SalesKit } from './SalesKit'

/**
 * Stands in for handlers whose outcome does not matter here. A controlled field that gets it keeps
 * its fixed value whatever is typed, which is how the field with the error stays wrong and the
 * locked one stays as it is.
 */
const ignore = () => {}

/**
 * `span` counts columns of the page grid, which has six: the default of 2 puts three sections in a
 * row, 3 puts two, and 6 fills the row.
 */
function Section({ title, span = 2, children }: { title: string; span?: number; children: ReactNode }) {
  // The span is an inline style because it is computed from a prop. On narrow screens the page
  // turns into a flex column, where `gridColumn` has no effect.
  return (
    <section className="ui-card px-3.5 pt-2 pb-3" style={{ gridColumn: `span ${span}` }}>
      <h2 className="mb-2 text-[13px] font-semibold text-quiet">{title}</h2>
      {children}
    </section>
  )
}

/**
 * Lets samples of different widths flow onto further lines, with equal spacing, instead of
 * stretching or overflowing the card.
 */
const Wrap = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-wrap items-center gap-x-3 gap-y-2">{children}</div>
)

/**
 * Options for both rental house selects, the one among the fields and the one in the dialog. The
 * `value` is what the `house` state holds, so its initial value has to be one of these. Only the
 * second option has a `detail`, so the list shows rows with and without one.
 */
const rentals = [
  { value: 'kranich', label: 'Kranich Verleih', icon: <Provider name="" color={2} short /> },
  { value: 'halde', label: 'Halde Optik', icon: <Provider name="" color={5} short />, detail: '12' },
  { value: 'owned', label: 'Owned', icon: <Provider name="" color={1} short /> },
]
/**
 * A long list of 2000, to show the combobox with far more options than fit on a screen. The length
 * repeats after 100 entries, so index 3 and index 103 are both 21 mm; the number at the end keeps
 * the labels apart. The typeahead field filters the same list.
 */
const lenses = Array.from({ length: 2000 }, (_, index) => ({
  value: index,
  label: `Prime ${18 + (index % 100)} mm no. ${index}`,
}))

/**
 * 61 sample days, index 0 to 60, in a weekly rhythm of four shoot days and three off. They come
 * out as 3 short days, 32 shoot days and 26 off.
 */
const schedule: ScheduleDay[] = Array.from({ length: 61 }, (_, day) => {
  // Has to come before the next test, which would make the same days off: 0 and 1 are below 4, and
  // 60 % 7 is 4.
  if (day < 2 || day === 60) return 'short'
  // The remainder 0 to 3 is a shoot day, 4 to 6 is off, so days 7 to 10 are shot and 11 to 13 are
  // free. The second condition clears days 2 and 3 as well, which joins them to 4 to 6 and makes
  // the first free stretch five days long.
  return day % 7 > 3 || day < 4 ? 'off' : 'shoot'
})
/**
 * Three groups of 100 rows each for the grouped list. Row ids carry the group's name, since the
 * index alone would repeat in every group. The header's count is a number of its own and has to be
 * changed together with the length of the rows. The headers get `ignore`, so a click on them folds
 * nothing here.
 */
const groups = ['Camera', 'Lenses', 'Monitoring'].map((name) => ({
  id: name,
  header: <GroupHeader name={name} count={100} onToggle={ignore} />,
  rows: Array.from({ length: 100 }, (_, index) => ({
    id: `${name} ${index}`,
    name: `${name} part ${index}`,
  })),
}))
/**
 * Holds a row id, not the visible name: it marks the third row of the first group, which reads
 * "Camera part 2". There is no setter, so the selection stays as it is.
 */
const selected = new Set(['Camera 2'])
/**
 * Defined outside the component, so the list gets the same function on every render, as it does
 * with the groups and the selection. Each row carries the same two tapes.
 */
const renderRow = (row: { id: string; name: string }) => (
  <div className="line p-3">
    <Tapes cameras={[0, 1]} />
    {row.name}
  </div>
)

/**
 * Holds the state of all the samples in one place, so any change renders the whole page again.
 * Fixed samples, such as the badges and the status marks, need no state and are written straight
 * into the markup.
 */
export function Gallery() {
  // Handed on to the samples that take `t` as a prop, such as the dietary badges. The sample texts
  // themselves are plain strings and do not change with the language.
  const { t } = useTranslation()
  const [time, setTime] = useState('06:45')
  const [day, setDay] = useState('2026-12-14')
  // Starts empty, so this field shows how it looks without a value, next to a day field that has
  // one.
  const [moment, setMoment] = useState('')
  // Null until a signature is chosen; the upload field both reads and sets it.
  const [signature, setSignature] = useState<string | null>(null)
  // Objects with an `id`, because the sortable list takes its items that way and hands back the
  // reordered array. The id is also the React key and the visible text, so the four have to
  // differ.
  const [order, setOrder] = useState(['One', 'Two', 'Three', 'Four'].map((id) => ({ id })))
  // Shared by the name field, the notes, the field in the filter popover and the file name in the
  // dialog, so typing in one changes them all. The prompt only takes it as its initial value:
  // confirming there closes it and leaves this text alone.
  const [text, setText] = useState('Kaltes Ufer')
  // Shared by the search field and the typeahead. While it is empty the filter lets no lens
  // through, so no suggestions appear. Otherwise up to 8 labels that contain the text are offered,
  // regardless of case, and choosing one writes its full name into both fields.
  const [search, setSearch] = useState('')
  const [count, setCount] = useState(4)
  const [period, setPeriod] = useState('all')
  // Drives two switches in opposite ways, so one of them is on and the other off at any time. The
  // price entry in the menu and the fold of the "Row states" header follow it too.
  const [on, setOn] = useState(true)
  // The two checkboxes without a visible label show opposite values of this, and the second one
  // inverts what it reports before storing it. The checkbox in the dialog uses the same value.
  const [checked, setChecked] = useState(true)
  const [house, setHouse] = useState('kranich')
  // The index of a lens, not its label: 3 selects "Prime 21 mm no. 3". Null is allowed for no
  // choice.
  const [lens, setLens] = useState<number | null>(3)
  // Has to match the id of a tab. Only the marked tab changes with it, as the panel below shows
  // the same slate for each.
  const [tab, setTab] = useState('gear')
  // Names the overlay that is open: "dialog", "confirm", "prompt", "drawer" or "bulk", and the
  // empty string for none. One string means two can never be open together, so the delete button
  // inside the dialog replaces the dialog with the confirmation. The bulk bar has no open flag and
  // gets a count of 3 or 0 instead.
  const [open, setOpen] = useState('')
  // Serves as cancel, confirm and submit alike, so confirming a deletion or submitting the export
  // does nothing but close the overlay.
  const close = () => setOpen('')
  // Six columns on wide screens, one stack on narrow ones. The two cards written as plain sections
  // instead of `Section` go without its title and padding, so that their rows can reach the edges
  // of the card.
  return (
    <main className="grid grid-cols-6 gap-2.5 p-3 max-md:flex max-md:flex-col">
      <Section title="Papers with prices" span={6}>
        <SalesKit />
      </Section>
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
              { value: 'all', label: 'Permanent' },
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
              { label: 'Edit', icon: Pencil, shortcut: 'E' },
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
          <Button onClick={() => setOpen('bulk')}>Select</Button>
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
              <Button icon={ListPlus} variant="quiet" size="sm" className="multi">
                <span>Add multiple</span>
              </Button>
              <IconButton icon={Plus} label="Add item" size="sm" />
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
      <Section title="Scale" span={3}>
        <Scale value={9} limit={10} max={12} unit="A" />
        <div className="h-3" />
        <Scale value={62} limit={90} near={70} max={100} unit="%" />
        <div className="h-4" />
        <ScheduleStrip days={schedule} today={20} label="Day 13 of 40" />
        <div className="h-3" />
        <BatteryStrip runtimeHours={1.4} withHours />
      </Section>
      <Section title="Verdicts and figures" span={3}>
        <div className="flex flex-wrap gap-3 [&>*]:flex-1">
          <PowerTile caption="Pins" level="near" verdict="Near limit" scale={<Scale value={9} limit={10} />}>
            9.0 A of 10 A through the battery pins.
          </PowerTile>
          <PowerTile caption="D-Tap" level="ok" verdict="OK" scale={<Scale value={2.3} limit={5} />}>
            2.3 A of 5 A from the battery’s D-Tap.
          </PowerTile>
          <PowerTile caption="Pins" level="over" verdict="Too much">
            10.6 A of 10 A
          </PowerTile>
          <StatCard label="Upcoming shoots" value="6" subtext="next 14 days" />
          <StatCard icon={<Trash2 />} label="Overdue" value="2" variant="danger" />
        </div>
      </Section>
      <Section title="More fields" span={3}>
        <Wrap>
          <TimeInput label="Call" value={time} onChange={setTime} />
          <DayField label="First day" value={day} onChange={setDay} />
          <MomentField label="Pickup" value={moment} onChange={setMoment} />
          <TypeaheadInput
            aria-label="Add item"
            placeholder="Add to Camera"
            value={search}
            onChange={setSearch}
            suggestions={lenses
              .filter((option) => search && option.label.toLowerCase().includes(search.toLowerCase()))
              .slice(0, 8)
              .map(({ value, label }) => ({ id: String(value), name: label, detail: 'PL' }))}
            onSelect={(suggestion) => setSearch(suggestion.name)}
            footer="Enter adds"
          />
          <Popover trigger={<Button>Filter</Button>} label="Filter">
            <TextField label="Name" value={text} onChange={setText} />
          </Popover>
          <DiffBadge diff={3} />
          <DiffBadge diff={-2} />
          <DiffBadge diff={0} />
          <Avatar alt="Nuri Aydin" />
          <DietaryBadges profile={{ diets: ['vegan'], allergies: ['treeNuts'] }} t={t} />
          <OnlineOnlyTooltip t={t}>
            <Button>Sync now</Button>
          </OnlineOnlyTooltip>
          <DownloadButton blob={new Blob(['a'])} fileName="a.txt" />
        </Wrap>
      </Section>
      <Section title="Files" span={3}>
        <div className="grid grid-cols-2 gap-3 max-md:grid-cols-1">
          <FileUploader accept=".pdf" multiple onFiles={ignore} hint="PDF, up to 50 MB" />
          <SignatureUpload label="Signature" signature={signature} onChangeSignature={setSignature} />
        </div>
      </Section>
      <Section title="Order" span={3}>
        <SortableList items={order} onReorder={setOrder}>
          {order.map((item) => (
            <SortableItem key={item.id} id={item.id}>
              {({ listeners }) => (
                <div className="line h-9 bg-card">
                  <button type="button" className="ui-button quiet icon sm" aria-label="Move" {...listeners}>
                    <GripVertical />
                  </button>
                  {item.id}
                </div>
              )}
            </SortableItem>
          ))}
        </SortableList>
      </Section>
      <Section title="Table" span={3}>
        <Table
          label="Batteries"
          columns={[
            { id: 'name', label: 'Name', isSortable: true, render: (row) => <b>{row.id}</b> },
            { id: 'volts', label: 'V', isNumber: true, isExtra: true, render: () => 14.4 },
            { id: 'energy', label: 'Wh', isNumber: true, isSortable: true, render: (row) => row.energy },
            {
              id: 'actions',
              label: '',
              width: '1%',
              // The label names the row, so the buttons of the two rows can be told apart without
              // seeing the table. Deleting is ignored and both rows stay. Sorting is ignored too:
              // the rows are already written in the order that `sorting` claims, 98 before 150.
              render: (row) => <DeleteButton size="sm" label={`Delete ${row.id}`} onDelete={ignore} />,
            },
          ]}
          rows={[
            { id: 'V-Mount 98', energy: 98 },
            { id: 'V-Mount 150', energy: 150 },
          ]}
          sorting={{ column: 'energy', direction: 'ascending' }}
          onSort={ignore}
          onOpen={ignore}
          currentId="V-Mount 150"
        />
        <Menu
          trigger={<IconButton icon={Ellipsis} label="More actions" />}
          items={[{ label: 'Delete', icon: Trash2, danger: true, asksFirst: true, onSelect: ignore }]}
        />
      </Section>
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
      <section className="ui-card" style={{ gridColumn: 'span 6' }}>
        <GroupedList label="Gear" groups={groups} renderRow={renderRow} selectedIds={selected} />
      </section>
      <BulkBar count={open === 'bulk' ? 3 : 0} onClear={close}>
        <Button>Change status</Button>
        <Button>Delete</Button>
      </BulkBar>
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
