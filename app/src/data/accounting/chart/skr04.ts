import type { LedgerAccount, LedgerSide } from '@/data/records/chartOfAccounts'
import { positions, type StatementPosition } from './positions'

export type ChartAccount = Pick<LedgerAccount, 'number' | 'name' | 'type' | 'normalBalance' | 'taxRate'> & {
  position: StatementPosition
}

type Entry = [number: string, name: string, taxRate?: number | null, grows?: LedgerSide]

/** The accounts that small productions and freelancers use, by where they stand in the statements. */
const entries: Partial<Record<StatementPosition, readonly Entry[]>> = {
  'aktiv.anlage': [
    ['0135', 'EDV-Software'],
    ['0400', 'Technische Anlagen und Maschinen'],
    ['0440', 'Maschinen'],
    ['0520', 'Pkw'],
    ['0540', 'Lkw'],
    ['0620', 'Werkzeuge'],
    ['0650', 'Büroeinrichtung'],
    ['0670', 'Geringwertige Wirtschaftsgüter'],
    ['0675', 'Wirtschaftsgüter (Sammelposten)'],
    ['0690', 'Sonstige Betriebs- und Geschäftsausstattung'],
  ],
  'aktiv.umlauf': [
    ['1140', 'Waren (Bestand)'],
    ['1180', 'Geleistete Anzahlungen'],
    ['1200', 'Forderungen aus Lieferungen und Leistungen'],
    ['1400', 'Abziehbare Vorsteuer'],
    ['1401', 'Abziehbare Vorsteuer 7 %', 7],
    ['1406', 'Abziehbare Vorsteuer 19 %', 19],
    ['1407', 'Abziehbare Vorsteuer nach § 13b UStG 19 %', 19],
    ['1460', 'Geldtransit'],
    ['1600', 'Kasse'],
    ['1800', 'Bank'],
    ['1900', 'Aktive Rechnungsabgrenzung'],
  ],
  'passiv.eigenkapital': [
    ['2000', 'Festkapital'],
    ['2100', 'Privatentnahmen allgemein', null, 'soll'],
    ['2150', 'Privatsteuern', null, 'soll'],
    ['2180', 'Privateinlagen'],
    ['2900', 'Gezeichnetes Kapital'],
    ['2920', 'Kapitalrücklage'],
    ['2930', 'Gesetzliche Rücklage'],
    ['2970', 'Gewinnvortrag vor Verwendung'],
    ['2978', 'Verlustvortrag vor Verwendung', null, 'soll'],
  ],
  'passiv.rueckstellungen': [
    ['3020', 'Steuerrückstellungen'],
    ['3070', 'Sonstige Rückstellungen'],
    ['3095', 'Rückstellungen für Abschluss- und Prüfungskosten'],
  ],
  'passiv.verbindlichkeiten': [
    ['3150', 'Verbindlichkeiten gegenüber Kreditinstituten'],
    ['3250', 'Erhaltene Anzahlungen auf Bestellungen'],
    ['3300', 'Verbindlichkeiten aus Lieferungen und Leistungen'],
    ['3500', 'Sonstige Verbindlichkeiten'],
    ['3720', 'Verbindlichkeiten aus Lohn und Gehalt'],
    ['3730', 'Verbindlichkeiten aus Lohn- und Kirchensteuer'],
    ['3740', 'Verbindlichkeiten im Rahmen der sozialen Sicherheit'],
    ['3800', 'Umsatzsteuer'],
    ['3801', 'Umsatzsteuer 7 %', 7],
    ['3806', 'Umsatzsteuer 19 %', 19],
    ['3820', 'Umsatzsteuer-Vorauszahlungen', null, 'soll'],
    ['3837', 'Umsatzsteuer nach § 13b UStG 19 %', 19],
    ['3841', 'Umsatzsteuer Vorjahr'],
    ['3900', 'Passive Rechnungsabgrenzung'],
  ],
  'guv.umsatzerloese': [
    ['4120', 'Steuerfreie Umsätze § 4 Nr. 1a UStG', 0],
    ['4125', 'Steuerfreie innergemeinschaftliche Lieferungen § 4 Nr. 1b UStG', 0],
    ['4185', 'Erlöse als Kleinunternehmer nach § 19 UStG', 0],
    ['4200', 'Erlöse', 0],
    ['4300', 'Erlöse 7 % USt', 7],
    ['4336', 'Erlöse aus im anderen EU-Land steuerpflichtigen sonstigen Leistungen', 0],
    ['4338', 'Erlöse aus im Drittland steuerbaren Leistungen', 0],
    ['4400', 'Erlöse 19 % USt', 19],
    ['4730', 'Gewährte Skonti', null, 'soll'],
  ],
  'guv.sonstigeErtraege': [
    ['4830', 'Sonstige betriebliche Erträge'],
    ['4845', 'Erlöse aus Verkäufen Sachanlagevermögen 19 % USt (bei Buchgewinn)', 19],
    ['4855', 'Anlagenabgänge Sachanlagen (Restbuchwert bei Buchgewinn)', null, 'soll'],
    ['4900', 'Erträge aus dem Abgang von Gegenständen des Anlagevermögens'],
    ['4930', 'Erträge aus der Auflösung von Rückstellungen'],
  ],
  'guv.materialaufwand': [
    ['5300', 'Wareneingang 7 % Vorsteuer', 7],
    ['5400', 'Wareneingang 19 % Vorsteuer', 19],
    ['5730', 'Erhaltene Skonti', null, 'haben'],
    ['5900', 'Fremdleistungen'],
    ['5923', 'Sonstige Leistungen eines im anderen EU-Land ansässigen Unternehmers', 19],
    ['5925', 'Leistungen eines im Ausland ansässigen Unternehmers', 19],
  ],
  'guv.personalaufwand': [
    ['6000', 'Löhne und Gehälter'],
    ['6110', 'Gesetzliche soziale Aufwendungen'],
    ['6130', 'Freiwillige soziale Aufwendungen, lohnsteuerfrei'],
  ],
  'guv.abschreibungen': [
    ['6200', 'Abschreibungen auf immaterielle Vermögensgegenstände'],
    ['6220', 'Abschreibungen auf Sachanlagen'],
    ['6260', 'Sofortabschreibung geringwertiger Wirtschaftsgüter'],
    ['6264', 'Abschreibungen auf den Sammelposten'],
  ],
  'guv.sonstigeAufwendungen': [
    ['6300', 'Sonstige betriebliche Aufwendungen'],
    ['6310', 'Miete (unbewegliche Wirtschaftsgüter)'],
    ['6325', 'Gas, Strom, Wasser'],
    ['6400', 'Versicherungen'],
    ['6420', 'Beiträge'],
    ['6470', 'Reparaturen und Instandhaltungen von Betriebs- und Geschäftsausstattung'],
    ['6495', 'Wartungskosten für Hard- und Software'],
    ['6520', 'Kfz-Versicherungen'],
    ['6530', 'Laufende Kfz-Betriebskosten'],
    ['6540', 'Kfz-Reparaturen'],
    ['6595', 'Fremdfahrzeugkosten'],
    ['6600', 'Werbekosten'],
    ['6610', 'Geschenke abzugsfähig'],
    ['6640', 'Bewirtungskosten'],
    ['6644', 'Nicht abzugsfähige Bewirtungskosten'],
    ['6650', 'Reisekosten Arbeitnehmer'],
    ['6670', 'Reisekosten Unternehmer'],
    ['6674', 'Reisekosten Unternehmer, Verpflegungsmehraufwand'],
    ['6680', 'Reisekosten Unternehmer, Übernachtungsaufwand'],
    ['6800', 'Porto'],
    ['6805', 'Telefon'],
    ['6810', 'Telefax und Internetkosten'],
    ['6815', 'Bürobedarf'],
    ['6821', 'Fortbildungskosten'],
    ['6825', 'Rechts- und Beratungskosten'],
    ['6827', 'Abschluss- und Prüfungskosten'],
    ['6830', 'Buchführungskosten'],
    ['6835', 'Mieten für Einrichtungen (bewegliche Wirtschaftsgüter)'],
    ['6845', 'Werkzeuge und Kleingeräte'],
    ['6850', 'Sonstiger Betriebsbedarf'],
    ['6855', 'Nebenkosten des Geldverkehrs'],
    ['6885', 'Erlöse aus Verkäufen Sachanlagevermögen 19 % USt (bei Buchverlust)', 19, 'haben'],
    ['6895', 'Anlagenabgänge Sachanlagen (Restbuchwert bei Buchverlust)'],
    ['6900', 'Verluste aus dem Abgang von Gegenständen des Anlagevermögens'],
  ],
  'guv.zinsertraege': [['7100', 'Sonstige Zinsen und ähnliche Erträge']],
  'guv.zinsaufwendungen': [['7300', 'Zinsen und ähnliche Aufwendungen']],
  'guv.steuern': [
    ['7600', 'Körperschaftsteuer'],
    ['7608', 'Solidaritätszuschlag'],
    ['7610', 'Gewerbesteuer'],
    ['7685', 'Kfz-Steuer'],
  ],
  eb: [['9000', 'Saldenvorträge, Sachkonten']],
}

/** The SKR04 as each company begins with it, by number. */
export const skr04: readonly ChartAccount[] = Object.entries(entries)
  .flatMap(([key, accounts]) => {
    const position = key as StatementPosition
    const [type, side] = positions[position]
    return accounts.map(([number, name, taxRate = null, normalBalance = side]) => ({
      number,
      name,
      type,
      normalBalance,
      position,
      taxRate,
    }))
  })
  .sort((one, other) => (one.number < other.number ? -1 : 1))
