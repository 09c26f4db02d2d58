interface ListedDevice {
  id?: string
  name?: string
  label?: string
  detail?: string
  notes?: string
}

interface DeviceListBlockProps {
  label?: string
  items?: readonly (ListedDevice | string)[] | null
}

/** The devices of a package as a list, beside the drawing or in its place. */
export function DeviceListBlock({ label, items }: DeviceListBlockProps) {
  if (!items?.length) return null
  const devices = items.map((item) => (typeof item === 'string' ? { name: item } : item)) as ListedDevice[]
  return (
    <div>
      {label && <b>{label}</b>}
      <ul className="list-disc pl-5">
        {devices.map((device, index) => {
          const name = device.label || device.name || ''
          return (
            <li key={device.id ?? `${name}-${index}`}>
              {name}
              {device.detail && <span className="text-faint"> ({device.detail})</span>}
              {device.notes && <span className="text-faint"> — {device.notes}</span>}
            </li>
          )
        })}
      </ul>
    </div>
  )
}
