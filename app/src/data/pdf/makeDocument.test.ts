/*
 * Makes one power plan in several ways and reads the result back: as a PDF through makeDocument
 * with a stubbed worker, and as HTML through generateHtml. The tests share one small catalog, the
 * plan calculated from it and a fixed creation time. They check language, date, brand colour, the
 * hook that changes a finished file, and the escaping in the plain page.
 */
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { summarizePower } from '@/data/devices'
import { textOfPdf } from '../../../test/pdfText'
import { stubPdfWorker } from '../../../test/pdfWorker'
import { makeDocument, type PdfDocuments } from '.'
import { buildPackageDiagram } from './briefing/diagram'
import powerPlan from './documents/powerPlan'
import { generateHtml } from './generateDocument'

/**
 * The camera's name has umlauts, an arrow and a tag in it, so one name tests both the letters of
 * the PDF font and the escaping in HTML.
 */
const catalog = {
  cameras: {
    'Größe → 5 <b>': { powerDrawWatts: 60, power: { powerDistributionOutputs: [{ type: 'Hirose 4-pin' }] } },
  },
  batteries: { Block: { capacity: 150, mount_type: 'V-Mount', pinA: 10, dtapA: 5 } },
  monitors: { Screen: { powerDrawWatts: 16, power: { input: { type: ['XLR'] } } } },
}
const cameraPackage = { camera: 'Größe → 5 <b>', battery: 'Block', monitor: 'Screen' }
const power = summarizePower(cameraPackage, catalog)
const plan: PdfDocuments['powerPlan'] = {
  devices: power.devices.map((device) => ({ ...device, quantity: 1 })),
  power,
  camera: cameraPackage.camera,
  battery: cameraPackage.battery,
  diagram: buildPackageDiagram(cameraPackage, catalog),
}
const createdAt = '2026-03-05T10:00:00Z'

beforeEach(() => {
  // Keeps the output quiet and records the calls, so that a test can demand that no warning came.
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  stubPdfWorker()
})

describe('any document', () => {
  it('speaks its own language and tells the time that it was given', async () => {
    // The empty default turns a PDF without pages into a failed expectation instead of a type
    // error.
    const [text = ''] = await textOfPdf(await makeDocument('powerPlan', 'de', plan, { createdAt }))
    for (const part of [
      'Stromplan',
      '6,3 A',
      '5. März 2026',
      'Seite 1 von 1',
      'Größe → 5 <b>',
      'Hirose 4-pin →\nXLR',
    ])
      expect(text).toContain(part)
    const [english = ''] = await textOfPdf(await makeDocument('powerPlan', 'en', plan, { createdAt }))
    expect(english).toContain('Power Plan')
    expect(console.warn).not.toHaveBeenCalled()
  })

  it('has the colour of its sender, dark enough to read', async () => {
    // Reads the brand colour from the paper that the document's build function gets as its second
    // argument; lastCall is the run just awaited.
    const colorsOf = async (accentColor?: string) => {
      const build = vi.spyOn(powerPlan, 'build')
      await generateHtml({ kind: 'powerPlan', locale: 'en', createdAt, data: plan, accentColor })
      return build.mock.lastCall?.[1].colors.brand
    }
    expect([await colorsOf('#336699'), await colorsOf()]).toEqual(['#336699', '#001589'])
    expect(await colorsOf('#FFEE00')).not.toBe('#ffee00')
  })

  it('may change its finished file', async () => {
    // Appends the bytes 10 and 37, a line break and a percent sign, which the last two characters
    // of the file must then show.
    powerPlan.finish = (file) => new Uint8Array([...file, 10, 37])
    try {
      const file = await makeDocument('powerPlan', 'en', plan)
      expect(file.type).toBe('application/pdf')
      expect(await file.slice(-2).text()).toBe('\n%')
    } finally {
      // The document's object is shared by the whole module, so a hook left on it would change the
      // files of later tests.
      delete powerPlan.finish
    }
  })

  it('has a plain page for devices that cannot make the PDF', async () => {
    const html = await generateHtml({ kind: 'powerPlan', locale: 'de', createdAt, data: plan })
    expect(html).toContain('>STROMPLAN<')
    expect(html).toContain('Größe → 5 &lt;b&gt;')
    expect(html).not.toContain('<b>')
  })
})
