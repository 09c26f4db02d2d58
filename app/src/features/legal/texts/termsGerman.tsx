/*
 * Builds the German terms in the same shape as the English ones, with the same section ids in the
 * same order, so that an anchor such as "#withdrawal" fits either language. Sentences are worded
 * freely, but both texts make the same promises: 2 working days to pack, 2 to 7 days on the way,
 * 14 days to withdraw, two years of warranty and six weeks' notice of changes. What is edited in
 * one has to be carried over to the other, or the two languages would promise different things.
 * The operator's line is taken at load and put into the sentences that need a name.
 */
import { BatteryWarning, FileHeart, HardDrive } from 'lucide-react'
import { Link } from 'react-router'
import type { LegalText } from '../LegalPage'
import { OperatorFacts } from '../OperatorFacts'
import { operatorLine } from '../operatorLine'

/**
 * Decides at load which wording the sections get, because the conditions inside the JSX run as the
 * object is built, not at each render. With a name, the form's first line reads "An", the name and
 * a colon; without one it reads "An die Stelle, die im Impressum steht:". That phrase is feminine,
 * so it has the same form after "an" as it would have as a subject. Another phrase may need a
 * different ending, and has to fit the warranty, the brackets in the withdrawal section and the
 * form alike.
 */
const operator = operatorLine()

/**
 * In the withdrawal section the closing bracket after the operator stands on a line of its own;
 * JSX drops that break, so no space shows before it. Where a space is wanted at such a break, {'
 * '} puts it there. The two periods after a withdrawal start on different days: if the customer
 * tells of it on 15 March, the goods must be sent by 29 March, and if that statement arrives on 17
 * March, the money is due by 31 March. The refund may still wait for the goods or for proof that
 * they were sent, whichever comes first.
 */
export const termsGerman: LegalText = {
  summary: [
    {
      icon: FileHeart,
      text: (
        <>
          <b>Was du eingibst, gehört dir.</b> Niemand sonst nutzt es, und du kannst es mitnehmen.
        </>
      ),
    },
    {
      icon: HardDrive,
      text: (
        <>
          <b>Mach ein Backup.</b> Ohne Konto gibt es deine Daten nur auf deinem Gerät.
        </>
      ),
    },
    {
      icon: BatteryWarning,
      text: (
        <>
          <b>Prüfe, worauf es ankommt.</b> Kelvora rechnet mit dem, was es weiß; am Set entscheidest du.
        </>
      ),
    },
  ],
  sections: [
    {
      id: 'kelvora',
      title: 'Worum es geht',
      text: (
        <>
          <p>
            Kelvora ist ein Planer für Film- und Fotocrews. Diese Bedingungen gelten zwischen dir und denen,
            die diese Installation betreiben:
          </p>
          <OperatorFacts />
          <p>Planen kostet nichts und braucht kein Konto. Bezahlt wird nur Zubehör aus dem Shop.</p>
        </>
      ),
    },
    {
      id: 'account',
      title: 'Dein Konto',
      text: (
        <p>
          Mit einem Konto haben alle deine Geräte deine Daten, und du kannst mit anderen planen. Gib eine
          Adresse an, die du liest, und behalte dein Passwort für dich. Glaubst du, dass es jemand kennt,
          ändere es sofort in den <Link to="/settings#signing-in">Einstellungen</Link>. Dort kannst du dein
          Konto auch jederzeit löschen. Ein Konto, das gegen diese Bedingungen genutzt wird, dürfen wir
          schließen; den Grund sagen wir dir per Mail.
        </p>
      ),
    },
    {
      id: 'yours',
      title: 'Was du eingibst',
      text: (
        <p>
          Deine Projekte, Papiere und Dateien bleiben deine. Wir speichern sie und senden sie an deine Geräte
          und an die, mit denen du sie teilst, sonst machen wir nichts damit. Gib Daten anderer Menschen nur
          ein, wenn du das darfst, und nur, was der Dreh braucht.
        </p>
      ),
    },
    {
      id: 'sharing',
      title: 'Teilen und unterschreiben',
      text: (
        <p>
          Du entscheidest, wer ein Projekt sieht, und kannst das beenden. Was andere bis dahin gesichert oder
          gedruckt haben, behalten sie. Verträge, Angebote und Rechnungen, die du hier schreibst, gelten
          zwischen dir und der anderen Seite; wir sind nicht daran beteiligt und prüfen nicht, ob sie wirksam
          sind.
        </p>
      ),
    },
    {
      id: 'results',
      title: 'Ergebnisse',
      text: (
        <p>
          Laufzeiten, Schärfentiefe, Stunden, Pauschalen und Steuern folgen aus dem, was eingegeben wurde und
          was Hersteller und Behörden veröffentlichen. Ein kalter Tag, ein alter Akku oder eine neue Regel
          kann sie ändern. Prüfe, wovon Geld oder Sicherheit abhängt: Strom und Rigging mit denen, die am Set
          dafür verantwortlich sind, Steuern mit einer Steuerberatung.
        </p>
      ),
    },
    {
      id: 'fair-use',
      title: 'Was nicht erlaubt ist',
      text: (
        <p>
          Nutze Kelvora nicht, um Gesetze zu brechen, an Daten anderer zu kommen, unerwünschte Mails zu senden
          oder den Server zu überlasten.
        </p>
      ),
    },
    {
      id: 'availability',
      title: 'Wenn der Server weg ist',
      text: (
        <p>
          Der Planer arbeitet auf deinem Gerät, auch ohne Netz. Konten, Sync und geteilte Projekte brauchen
          den Server. Wir halten ihn so gut am Laufen, wie wir können, aber ab und zu braucht er Pflege, und
          wir versprechen nicht, dass er immer antwortet. Ist er wieder da, senden deine Geräte, was sich
          geändert hat.
        </p>
      ),
    },
    {
      id: 'liability',
      title: 'Haftung',
      text: (
        <>
          <p>
            Wir haften unbeschränkt für Vorsatz und grobe Fahrlässigkeit, für Schäden an Leben, Körper oder
            Gesundheit, für das, was wir garantiert haben, und nach dem Produkthaftungsgesetz.
          </p>
          <p>
            Bei leichter Fahrlässigkeit haften wir nur, wenn wir eine Pflicht verletzen, ohne die der Vertrag
            keinen Sinn hätte, und dann für den Schaden, der typischerweise vorhersehbar war. Bei verlorenen
            Daten ist das der Aufwand, sie aus einem Backup wiederherzustellen.
          </p>
        </>
      ),
    },
    {
      id: 'orders',
      title: 'Zubehör bestellen',
      text: (
        <>
          {!operator && (
            <p>
              Diese Installation nennt keinen Betreiber und nimmt keine Bestellungen an. Wo einer genannt ist,
              gilt:
            </p>
          )}
          <p>
            Die Produkte im Shop sind noch kein bindendes Angebot. Du siehst deine ganze Bestellung, bevor du
            sie abschickst, und kannst sie ändern. Mit dem Knopf, der die Summe nennt, bestellst du
            zahlungspflichtig. Der Vertrag kommt zustande, wenn wir die Bestellung per Mail bestätigen; in
            dieser Mail steht alles.
          </p>
          <p>
            Die Preise enthalten die Mehrwertsteuer. Dazu kommt der Versand; was er in dein Land kostet, steht
            im Warenkorb. Du bezahlst beim Zahlungsanbieter, auf dessen eigener Seite.
          </p>
        </>
      ),
    },
    {
      id: 'delivery',
      title: 'Lieferung',
      text: (
        <p>
          Wir fertigen und verpacken deine Bestellung innerhalb von 2 Werktagen nach der Zahlung. Danach ist
          sie 2 bis 7 Tage unterwegs. Wir liefern in die Länder, die der Warenkorb anbietet. Außerhalb der EU
          kann der Zoll Abgaben und Steuern verlangen, die du bezahlst.
        </p>
      ),
    },
    {
      id: 'warranty',
      title: 'Gewährleistung',
      text: (
        <p>
          Ist etwas mangelhaft oder nicht das, was du bestellt hast, hast du zwei Jahre lang, nachdem du es
          bekommen hast, deine gesetzlichen Rechte: Wir reparieren oder ersetzen es, und wenn das nicht
          gelingt, kannst du Geld zurückbekommen oder es zurückgeben. Schreib an{' '}
          {operator ?? 'die Stelle, die im Impressum steht'}.
        </p>
      ),
    },
    {
      id: 'withdrawal',
      title: 'Widerrufsrecht',
      text: (
        <>
          <p>
            Als Verbraucher hast du das Recht, binnen 14 Tagen ohne Angabe von Gründen diesen Vertrag zu
            widerrufen. Die Widerrufsfrist beträgt 14 Tage ab dem Tag, an dem du oder ein von dir benannter
            Dritter, der nicht der Beförderer ist, die letzte Ware in Besitz genommen hast bzw. hat.
          </p>
          <p>
            Um dein Widerrufsrecht auszuüben, musst du uns ({operator ?? 'die Stelle, die im Impressum steht'}
            ) mittels einer eindeutigen Erklärung, etwa einem mit der Post versandten Brief oder einer E-Mail,
            über deinen Entschluss informieren, diesen Vertrag zu widerrufen. Du kannst dafür das{' '}
            <a href="#withdrawal-form">Muster-Widerrufsformular</a> verwenden, das jedoch nicht vorgeschrieben
            ist. Zur Wahrung der Widerrufsfrist reicht es aus, dass du die Mitteilung über die Ausübung des
            Widerrufsrechts vor Ablauf der Widerrufsfrist absendest.
          </p>
          <h3>Folgen des Widerrufs</h3>
          <p>
            Wenn du diesen Vertrag widerrufst, haben wir dir alle Zahlungen, die wir von dir erhalten haben,
            einschließlich der Lieferkosten (mit Ausnahme der zusätzlichen Kosten, die sich daraus ergeben,
            dass du eine andere Art der Lieferung als die von uns angebotene, günstigste Standardlieferung
            gewählt hast), unverzüglich und spätestens binnen 14 Tagen ab dem Tag zurückzuzahlen, an dem die
            Mitteilung über deinen Widerruf dieses Vertrags bei uns eingegangen ist. Für diese Rückzahlung
            verwenden wir dasselbe Zahlungsmittel, das du bei der ursprünglichen Transaktion eingesetzt hast,
            es sei denn, mit dir wurde ausdrücklich etwas anderes vereinbart; in keinem Fall werden dir wegen
            dieser Rückzahlung Entgelte berechnet. Wir können die Rückzahlung verweigern, bis wir die Waren
            wieder zurückerhalten haben oder bis du den Nachweis erbracht hast, dass du die Waren
            zurückgesandt hast, je nachdem, welches der frühere Zeitpunkt ist.
          </p>
          <p>
            Du hast die Waren unverzüglich und in jedem Fall spätestens binnen 14 Tagen ab dem Tag, an dem du
            uns über den Widerruf dieses Vertrags unterrichtest, an uns zurückzusenden oder zu übergeben. Die
            Frist ist gewahrt, wenn du die Waren vor Ablauf der Frist von 14 Tagen absendest. Du trägst die
            unmittelbaren Kosten der Rücksendung der Waren. Du musst für einen etwaigen Wertverlust der Waren
            nur aufkommen, wenn dieser Wertverlust auf einen zur Prüfung der Beschaffenheit, Eigenschaften und
            Funktionsweise der Waren nicht notwendigen Umgang mit ihnen zurückzuführen ist.
          </p>
          <h3>Ausnahme</h3>
          <p>
            Das Widerrufsrecht besteht nicht bei Waren, die nach deinen eigenen Wünschen angefertigt werden,
            etwa bei Schildern mit deinem eigenen Text.
          </p>
        </>
      ),
    },
    {
      id: 'withdrawal-form',
      title: 'Muster-Widerrufsformular',
      text: (
        <>
          <p>Wenn du den Vertrag widerrufen willst, fülle dieses Formular aus und sende es zurück.</p>
          <ul>
            <li>An {operator ?? 'die Stelle, die im Impressum steht'}:</li>
            <li>
              Hiermit widerrufe(n) ich/wir (*) den von mir/uns (*) abgeschlossenen Vertrag über den Kauf der
              folgenden Waren:
            </li>
            <li>Bestellt am (*) / erhalten am (*):</li>
            <li>Name des/der Verbraucher(s):</li>
            <li>Anschrift des/der Verbraucher(s):</li>
            <li>Unterschrift des/der Verbraucher(s), nur bei Mitteilung auf Papier:</li>
            <li>Datum:</li>
          </ul>
          <p>(*) Unzutreffendes streichen.</p>
        </>
      ),
    },
    {
      id: 'changes',
      title: 'Änderungen und Recht',
      text: (
        <>
          <p>
            Ändern sich diese Bedingungen, ändert sich auch das Datum ganz oben. Hast du ein Konto, sagen wir
            es dir sechs Wochen vorher per Mail; bist du nicht einverstanden, kannst du dein Konto löschen.
            Für eine Bestellung gelten die Bedingungen ihres Tages.
          </p>
          <p>
            Es gilt deutsches Recht. Bist du Verbraucher und lebst in einem anderen Land, bleibt dir der
            Schutz, den dir dessen Recht gibt.
          </p>
        </>
      ),
    },
  ],
}
