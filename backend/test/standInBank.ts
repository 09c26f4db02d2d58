import { writeFileSync } from 'node:fs'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'

/** Settings with which a server reaches the stand-in at this port. */
export function bankSettings(port: number, folder: string) {
  const file = join(folder, 'test-banks.json')
  const bank = { id: '12030000', name: 'Test Bank', url: `http://127.0.0.1:${port}/fints` }
  writeFileSync(file, JSON.stringify([bank, { id: 'incomplete' }]))
  return { FINTS_PRODUCT_ID: 'product', FINTS_BANKS_FILE: file }
}

const statement = [
  ':20:1',
  ':25:12030000/1234567890',
  ':28C:5/1',
  ':60F:C260301EUR100,00',
  ':61:2603310331CR1190,00NTRFNONREF//B1',
  ':86:166?00GUTSCHRIFT?20RE-2026-010?32Kranich Film',
  ':61:2604010401DR3,50NMSCNONREF//B2',
  ':86:106?00KARTE?20Kaffee?32Baeckerei',
  ':62F:C260401EUR1286,50',
  '-',
  '',
].join('\r\n')

const bankData = [
  "HIBPA:4:3:3+12+280:12030000+Test Bank+3+1+300'",
  "HIPINS:5:1:4+1+1+0+5:38:6:USERID:CUSTID:HKKAZ:J:HKSAL:N'",
  'HITANS:6:6:4+1+1+1+J:N:0:910:2:HHD1.3.0:::chipTAN:6:1:TAN-Nummer:3:J:2:N:0:0:N:N:00:0:N:1' +
    ":920:2:smsTAN:::smsTAN:6:1:TAN-Nummer:3:J:2:N:0:0:N:N:00:0:N:1'",
  "HIKAZS:7:7:4+1+1+1+90:N:N'",
]
const accounts = [
  "HIUPA:8:4:4+user+1+0'",
  "HIUPD:9:6:4+1234567890::280:12030000+DE45120300001234567890+user+1+EUR+Ida Falk++Girokonto++HKKAZ:1+HKSAL:1'",
]

/** Speaks as a bank does, of one customer with the PIN "12345" and the TAN "654321". */
export async function startBank(port = 0) {
  const received: string[] = []
  const state = { behaviour: 'right' as 'right' | 'silent' | 'twice' | 'expired', elsewhere: '' }
  let waitsFor = ''
  const reply = (text: string): string => {
    const has = (segment: string) => new RegExp(`['@+]${segment}:`).test(text)
    const pin = /HNSHA:\d+:2\+\d+\+\+([^:'+]*)(?::([^'+]*))?/.exec(text)
    const done = "HIRMG:2:2+0010::Nachricht entgegengenommen.'"
    if (pin && pin[1] !== '12345')
      return "HIRMG:2:2+9800::Dialog abgebrochen'HIRMS:3:2:3+9942::PIN ungueltig.'"
    if (has('HKEND')) return "HIRMG:2:2+0100::Dialog beendet.'"
    if (has('HKIDN')) {
      return `${done}HIRMS:3:2:3+3920::Zugelassene Verfahren:910:920'${bankData.join('')}${
        state.elsewhere && `HIKOM:11:4:4+280:12030000+1+3:${state.elsewhere.replace(/:/g, '?:')}'`
      }${/HNSHK:\d+:4\+PIN:2/.test(text) ? accounts.join('') : ''}HISYN:10:4:5+system1'`
    }
    if (has('HKKAZ')) {
      waitsFor = 'lines'
      return `${done}HIRMS:3:2:4+0030::Auftrag empfangen - TAN eingeben'HITAN:4:6:5+4++ref1+Bitte TAN eingeben'`
    }
    if (state.behaviour === 'expired') return "HIRMG:2:2+9050::Fehler'HIRMS:3:2:3+9951::Zeitueberschreitung'"
    if (pin?.[2] !== '654321') return "HIRMG:2:2+9050::Fehler'HIRMS:3:2:3+9941::TAN ungueltig'"
    const lines = state.behaviour === 'twice' ? statement + statement : statement
    return waitsFor ? `${done}HIKAZ:4:7:3+@${lines.length}@${lines}'` : done
  }
  const server = createServer(async (request, response) => {
    let body = ''
    for await (const part of request) body += part
    const text = Buffer.from(body, 'base64').toString('latin1')
    received.push(text)
    if (state.behaviour === 'silent') return
    const answer = `HNHBK:1:3+000000000300+300+dialog1+1'${reply(text)}HNHBS:12:1+1'`
    response.end(Buffer.from(answer, 'latin1').toString('base64'))
  })
  await new Promise<void>((resolve) => server.listen(port, '127.0.0.1', resolve))
  return {
    received,
    state,
    port: (server.address() as AddressInfo).port,
    stop: () => {
      server.closeAllConnections()
      server.close()
    },
  }
}
