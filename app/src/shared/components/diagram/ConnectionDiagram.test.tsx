import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { ConnectionDiagram, serializeDiagramSvg } from '.'

const cameraPackage = { camera: 'Cam', battery: 'Block' }

it('moves a device by the keyboard and keeps those moved before', async () => {
  const onMove = vi.fn()
  const positions = { battery: { x: 5, y: 5 } }
  render(<ConnectionDiagram {...{ cameraPackage, positions, onMove }} catalog={null} />)
  screen.getByRole('button', { name: 'Cam' }).focus()
  await userEvent.keyboard('{ArrowDown}')
  expect(onMove).toHaveBeenCalledWith({ ...positions, camera: { x: 310, y: 10 } })
})

it('exports the whole drawing in colours that every program knows', async () => {
  const { container } = render(
    <ConnectionDiagram cameraPackage={cameraPackage} catalog={null} title="Film, A Cam" />,
  )
  await userEvent.click(screen.getByRole('button', { name: 'Zoom in' }))
  const svg = container.querySelector<SVGSVGElement>('svg[data-view-box]')
  const whole = svg?.dataset.viewBox
  expect(svg?.getAttribute('viewBox')).not.toBe(whole)
  const text = serializeDiagramSvg(svg)
  expect(text).toMatch(/^<\?xml version="1.0" encoding="UTF-8"\?>\n<svg/)
  expect(text).toContain(`viewBox="${whole}"`)
  expect(text).not.toContain('var(')
  expect(text).toContain('>Film, A Cam</text>')
  expect(() => serializeDiagramSvg(null)).toThrow('No SVG element provided')
})
