/*
 * Builds the German privacy policy as one LegalText value, with the same summary points, section
 * ids and order as the English one. Its sentences are written out here, while facts that don't
 * depend on the language come from elsewhere: the operator from getOperator() and OperatorFacts,
 * the outside services from the two shared lists. ServicesTable gets those lists with the locale
 * "de" and German column titles. So a new service needs an entry in a list and no new row here,
 * but a new row under "Was du einschaltest" has to be written in both languages.
 */
import { Cloud, EyeOff, Smartphone } from 'lucide-react'
import { Link } from 'react-router'
import { getOperator } from '@/shared/services/operator'
import type { LegalText } from '../LegalPage'
import { OperatorFacts } from '../OperatorFacts'
import { askedByServer, reachedByBrowser } from '../outsideServices'
import { ServicesTable } from '../ServicesTable'

/**
 * The values go into the German sentences as they are, just as into the English ones, so nothing
 * translates them: a place given as "Germany" would read "Der Server steht in Germany." A name
 * that suits both languages, such as "Berlin", fits best. Without an operator all three are
 * undefined, which the conditions in the text take as a sign to leave out the sentence or, for the
 * authority, to use the general ending.
 */
const { dataProtectionContact, supervisoryAuthority, serverLocation } = getOperator() ?? {}

/**
 * The sentence on withdrawing consent has two bold parts with the link between them, because the
 * German verb comes last: "Deine Zustimmung kannst du jederzeit … widerrufen." The {' '} at a
 * line's end keeps the space before or after a link, which JSX would drop with the line break. The
 * sentence on the authority breaks off after "beschweren" without a full stop, since both endings
 * bring their own punctuation: ". Für uns zuständig: X." or ", etwa bei der an deinem Wohnort."
 * The ids stay English, so that a link such as #responsible leads to the same section in either
 * language.
 */
export const privacyGerman: LegalText = {
  summary: [
    {
      icon: Smartphone,
      text: (
        <>
          <b>Ohne Konto</b> bleiben deine Projekte allein auf deinem Gerät.
        </>
      ),
    },
    {
      icon: Cloud,
      text: (
        <>
          <b>Mit Konto</b> werden sie auf diesen Server gespiegelt, und erst, wenn du zugestimmt hast.
        </>
      ),
    },
    {
      icon: EyeOff,
      text: (
        <>
          <b>Niemand verfolgt dich.</b> Kelvora setzt keine Cookies und zeigt keine Werbung.
        </>
      ),
    },
  ],
  sections: [
    {
      id: 'responsible',
      title: 'Wer verantwortlich ist',
      text: (
        <>
          <OperatorFacts />
          {dataProtectionContact && <p>Für Fragen zu deinen Daten: {dataProtectionContact}</p>}
        </>
      ),
    },
    {
      id: 'device',
      title: 'Was auf deinem Gerät bleibt',
      text: (
        <>
          <p>
            Projekte, Gearlisten, Personen und Dateien liegen im eigenen Speicher deines Browsers: in seiner
            Datenbank und seinem privaten Dateisystem. Auch PDF-Tools und Kamera-Tools arbeiten dort: Keine
            Datei wird irgendwohin gesendet. Löschst du die Daten des Browsers, sind sie weg. Ein{' '}
            <Link to="/settings#backup-file">Backup</Link> bewahrt sie.
          </p>
          <p>
            Außer deinen Daten speichert Kelvora deine Einstellungen, deine Anmeldung und eine Kopie von sich
            selbst, damit es ohne Netz funktioniert. Fragt es beim ersten Besuch, ob dieser Browser etwas
            speichern darf, kannst du deine Antwort in den <Link to="/settings#your-data">Einstellungen</Link>{' '}
            ändern.
          </p>
        </>
      ),
    },
    {
      id: 'visits',
      title: 'Was der Server von einem Besuch erfährt',
      text: (
        <>
          <p>
            Um zu antworten, braucht der Server deine Netzwerkadresse. Er führt kein Protokoll über Besuche.
            Fehlgeschlagene Anmeldungen zählt er einen Tag lang je Adresse, damit niemand Passwörter erraten
            kann.
          </p>
          <p>
            Öffnest du einen Link, den dir jemand geschickt hat, zu einem Projekt, einem Angebot oder einem
            Vertrag, zeigt der Server, was geteilt wurde. Unterschreibst du dort, behält er deinen Namen,
            deine Anschrift, die Unterschrift und den Zeitpunkt, für dich und für die Person, von der der
            Vertrag kommt.
          </p>
          <p>
            <b>Schreibst du uns</b> in der <Link to="/help/support">Hilfe</Link> oder meldest einen Fehler,
            behält der Server deinen Text und was du mitgehen lässt, bis alles geklärt ist, höchstens ein
            Jahr. Dein Name, deine Adresse und Bilder erreichen den Support nur per Mail.
          </p>
          <p>
            <b>Suchst du in der Hilfe,</b> zählt der Server die Wörter und ob etwas gefunden wurde, aber
            nicht, wer gesucht hat.
          </p>
          <p>
            <b>Synchronisierst du,</b> zählt der Server, wie oft jedes PDF-Werkzeug und jeder Rechner am Tag
            geöffnet wird, aber nicht, von wem.
          </p>
        </>
      ),
    },
    {
      id: 'account',
      title: 'Mit einem Konto',
      text: (
        <>
          <p>
            Der Server behält deine E-Mail-Adresse, einen Fingerabdruck deines Passworts, aus dem es niemand
            lesen kann, und von jedem angemeldeten Gerät Browser, Netzwerkadresse und Zeitpunkt.
          </p>
          <p>
            <b>Cloud-Sync</b> spiegelt deine Einträge und Dateien auf den Server, damit alle deine Geräte sie
            haben. Das geschieht nur, solange du angemeldet bist und zugestimmt hast. Alles reist
            verschlüsselt. Kontakte, Verträge, Rechnungen, Ausgaben und andere sensible Einträge werden
            verschlüsselt, bevor sie dein Gerät verlassen, und bleiben es auf dem Server; mit einem eigenen
            Verschlüsselungspasswort kannst nur du sie dort lesen. Projekte und Gearlisten kann der Server
            lesen, damit du sie mit anderen planen kannst.
            {serverLocation && ` Der Server steht in ${serverLocation}.`}
          </p>
          <p>
            <b>Deine Zustimmung kannst du jederzeit</b> in den{' '}
            <Link to="/settings#consents">Einstellungen</Link> <b>widerrufen.</b> Der Server löscht dann seine
            Kopie. Was auf deinem Gerät ist, bleibt, und ebenso, worauf andere sich verlassen: Projekte, die
            sie mit dir planen, bis du sie nicht mehr teilst, Verträge und was du eingereicht hast. Nummern
            von Rechnungen und was ans Finanzamt ging, bleiben bei deinem Konto.
          </p>
          <p>
            <b>Von jeder Zustimmung</b> behalten wir, wofür sie war, die Fassung dieser Erklärung, einen
            Fingerabdruck des Textes, den du gesehen hast, seine Sprache, wann du sie gegeben und widerrufen
            hast, den Browser und den ersten Teil der Netzwerkadresse. Dieser Nachweis überdauert dein Konto,
            sagt dann aber nicht mehr, von wem er ist.
          </p>
          <p>
            <b>Wer diese Installation betreibt,</b> sieht, wie viele Personen synchronisieren und welche
            Kameras, Geräte und Regeln häufig sind, aber nie, wem sie gehören: Ein Name erscheint nur, wenn
            fünf Konten ihn haben. Bewertest du ein Thema der Hilfe, wird deine Antwort mit deinem Konto
            aufbewahrt und mit denen anderer gezählt.
          </p>
          <p>
            <b>Gemeinsam planen:</b> Alle, die du einlädst, sehen das Projekt und wer darin in den letzten 90
            Tagen was geändert hat. Wer einen öffentlichen Link hat, sieht, was er zeigt, bis du ihn beendest.
          </p>
          <p>
            <b>Bestellungen</b> im Shop werden mit deinem Konto aufbewahrt: was du bestellt hast, was es
            gekostet hat und wohin es ging.
          </p>
          <p>
            <b>Löschst du dein Konto</b> in den <Link to="/settings#account-data">Einstellungen</Link>, wird
            es sofort geschlossen. Nach 30 Tagen wird alles gelöscht, außer was auch anderen gehört, etwa
            unterschriebene Verträge, genehmigte Stunden und Ausgaben, und was du ihren Projekten hinzugefügt
            hast. Auch Mails an dich werden nach 30 Tagen gelöscht, ebenso ein Konto, das nie bestätigt wurde.
          </p>
        </>
      ),
    },
    {
      id: 'switched-on',
      title: 'Was du einschaltest',
      text: (
        <>
          <p>
            Manches braucht andere. Es beginnt, wenn du es einschaltest, und endet, wenn du es ausschaltest.
          </p>
          <table>
            <thead>
              <tr>
                <th>Du schaltest ein</th>
                <th>Was gesendet wird</th>
              </tr>
            </thead>
            <tbody>
              <tr>
                <td>Neuigkeiten per E-Mail</td>
                <td>Neues von Kelvora, an deine Adresse</td>
              </tr>
              <tr>
                <td>Nachrichten auf diesem Gerät</td>
                <td>Kurze, verschlüsselte Nachrichten, über den Hersteller deines Browsers</td>
              </tr>
              <tr>
                <td>Bankverbindung (FinTS)</td>
                <td>
                  Dein Zugang zur Bank. Der Server fragt damit bei deiner Bank an, hält ihn höchstens einen
                  halben Tag im Arbeitsspeicher und speichert ihn nirgends
                </td>
              </tr>
              <tr>
                <td>Adresse für Rechnungen</td>
                <td>Was Lieferanten dorthin senden; der Server bewahrt es mit deinem Konto auf</td>
              </tr>
              <tr>
                <td>Papiere mit KI lesen</td>
                <td>Text und Bild, an den Anbieter des KI-Modells, dessen Schlüssel du eingegeben hast</td>
              </tr>
              <tr>
                <td>Steuern übermitteln (ELSTER)</td>
                <td>Die Steuererklärung, an das Finanzamt</td>
              </tr>
              <tr>
                <td>KI-Assistenten</td>
                <td>
                  Was du hier selbst siehst, etwa Projekte, Kontakte und Rechnungen, soweit der Assistent es
                  mit dem Schlüssel abruft, den du erstellt hast; er gibt es vielleicht an seinen Hersteller
                  weiter. Der Server hält 90 Tage lang fest, was er gelesen oder geändert hat, und behält so
                  lange, was er entfernt hat, damit du es zurückholen kannst
                </td>
              </tr>
              <tr>
                <td>Sprechen statt tippen</td>
                <td>Was du sagst, an den Hersteller deines Browsers, wenn es dort zu Text wird</td>
              </tr>
              <tr>
                <td>Offshoot</td>
                <td>Welche Karten es wann wohin kopiert hat, von deinem Computer an diesen Server</td>
              </tr>
            </tbody>
          </table>
        </>
      ),
    },
    {
      id: 'services',
      title: 'Dienste von außen',
      text: (
        <>
          <p>
            Diese fragt der Server an deiner Stelle. Sie erfahren nicht, wer etwas wissen will; nur OpenAI
            erkennt es an dem Schlüssel, den du eingetragen hast.
          </p>
          <ServicesTable
            services={askedByServer}
            locale="de"
            titles={['Dienst', 'Wofür', 'Was er erfährt']}
          />
          <p>
            Außerdem holt er Titel und Bild von Seiten, die du auf ein Moodboard legst. Mails gibt er einem
            Maildienst, der Adressen und Text lesen kann. Die Dienste darunter erreicht dein Browser selbst;
            sie erfahren dabei seine Netzwerkadresse:
          </p>
          <ServicesTable
            services={reachedByBrowser}
            locale="de"
            titles={['Dienst', 'Wofür', 'Was er erfährt']}
          />
          <p>Karten und andere Websites öffnen sich erst, wenn du auf einen Link zu ihnen drückst.</p>
        </>
      ),
    },
    {
      id: 'reasons',
      title: 'Warum das erlaubt ist',
      text: (
        <ul>
          <li>Dein Konto und deine Bestellungen: weil du sie wolltest (Art. 6 Abs. 1 lit. b DSGVO).</li>
          <li>
            Cloud-Sync, Neuigkeiten und was du einschaltest: weil du zugestimmt hast (Art. 6 Abs. 1 lit. a
            DSGVO).
          </li>
          <li>
            Schutz vor Angriffen, Nachweise der Zustimmung, Antworten auf das, was du uns schreibst, und das
            Zählen von Suchen und Nutzung: weil wir ein berechtigtes Interesse daran haben (Art. 6 Abs. 1 lit.
            f DSGVO).
          </li>
          <li>
            Belege zu Bestellungen, die wir aufbewahren müssen: weil das Gesetz es verlangt (Art. 6 Abs. 1
            lit. c DSGVO).
          </li>
        </ul>
      ),
    },
    {
      id: 'rights',
      title: 'Deine Rechte',
      text: (
        <>
          <p>
            Du kannst sehen, was über dich gespeichert ist, es berichtigen oder löschen lassen, es mitnehmen,
            seine Nutzung einschränken, ihr widersprechen und jede Zustimmung für die Zukunft widerrufen. Das
            meiste davon geht in den <Link to="/settings#account-data">Einstellungen</Link>. Für alles andere
            schreib an die Stelle, die unter <a href="#responsible">Wer verantwortlich ist</a> steht.
          </p>
          <p>
            Damit niemand sonst deine Daten bekommt, schreib von der Adresse deines Kontos aus oder bestätige
            deine Anfrage über die Mail, die dorthin geht.
          </p>
          <p>
            Du kannst dich auch bei einer Aufsichtsbehörde für Datenschutz beschweren
            {supervisoryAuthority
              ? `. Für uns zuständig: ${supervisoryAuthority}.`
              : ', etwa bei der an deinem Wohnort.'}
          </p>
        </>
      ),
    },
    {
      id: 'changes',
      title: 'Änderungen',
      text: (
        <p>
          Ändert sich diese Erklärung, ändert sich auch das Datum ganz oben. Jede Zustimmung nennt die
          Fassung, die du gesehen hast.
        </p>
      ),
    },
  ],
}
