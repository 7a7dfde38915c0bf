import type {
  Attachment,
  Establishment,
  Journal,
  MonthlyReport,
  RoleRequest,
  Sending,
  SentDocument,
} from './direction';
import type {
  Account,
  Announcement,
  AppliedOperation,
  Appreciation,
  Banner,
  Class,
  Device,
  Mark,
  ModuleRow,
  Pupil,
  PushRegistration,
  ReviewState,
  School,
  Sheet,
  SheetRequest,
  Sponsor,
  Subject,
  SupportMessage,
  TrainingProgress,
  TrainingTest,
} from './model';
import { isOf, notYours } from './owners';
import { recordKey } from './records';
import { Room } from './room';
import { Table, Transactions, type Change } from './tables';

/** Everything that the backend keeps: one table for each kind of row. */
export class Data {
  readonly #transactions = new Transactions(
    (changes, accounts) => {
      if (accounts) this.#room.require(accounts[0]!, changes);
      this.keep(changes);
    },
    ([table, key, row], accounts) => {
      if (row && !isOf(this, table, key, row, accounts)) throw notYours();
    },
  );
  readonly #tables: Table<object>[] = [];
  readonly #room: Room;

  readonly devices = this.#table<Device>('devices');
  readonly accounts = this.#table<Account>('accounts');
  readonly schools = this.#table<School>('schools');
  readonly classes = this.#table<Class>('classes');
  readonly pupils = this.#table<Pupil>('pupils');
  readonly marks = this.#table<Mark>('marks');
  readonly appreciations = this.#table<Appreciation>('appreciations');
  readonly moduleRecords = this.#table<ModuleRow>('moduleRecords');
  readonly appliedOperations = this.#table<AppliedOperation>('appliedOperations');
  readonly attachments = this.#table<Attachment>('attachments');
  readonly establishments = this.#table<Establishment>('establishments');
  readonly roleRequests = this.#table<RoleRequest>('roleRequests');
  readonly journals = this.#table<Journal>('journals');
  readonly sendings = this.#table<Sending>('sendings');
  readonly sentDocuments = this.#table<SentDocument>('sentDocuments');
  readonly monthlyReports = this.#table<MonthlyReport>('monthlyReports');
  readonly sheetRequests = this.#table<SheetRequest>('sheetRequests');
  readonly sheets = this.#table<Sheet>('sheets');
  readonly subjects = this.#table<Subject>('subjects');
  readonly announcements = this.#table<Announcement>('announcements');
  readonly banners = this.#table<Banner>('banners');
  readonly pushRegistrations = this.#table<PushRegistration>('pushRegistrations');
  readonly sponsors = this.#table<Sponsor>('sponsors');
  readonly reviews = this.#table<ReviewState>('reviews');
  readonly supportMessages = this.#table<SupportMessage>('supportMessages');
  readonly trainingProgress = this.#table<TrainingProgress>('trainingProgress');
  readonly trainingTests = this.#table<TrainingTest>('trainingTests');

  /** `keep` stores the changes of each transaction before it counts as done. */
  constructor(
    private readonly keep: (changes: readonly Change[]) => void = () => {},
    ...most: readonly [ofAccount?: number, ofAll?: number]
  ) {
    this.#room = new Room(this, ...most);
  }

  /** For the accounts that ask: theirs are the only rows that it changes. Without them, it is the maker's own desk. */
  transaction = <T>(work: () => T, accounts?: readonly string[]): T => this.#transactions.run(work, accounts);

  load(changes: readonly Change[]): void {
    for (const [name, key, row] of changes) {
      const table = this.#tables.find((candidate) => candidate.name === name);
      if (!table) throw new Error(`unknown table ${name}`);
      // Data of the first version name records of the modules without their class.
      const isRecord = row && table === (this.moduleRecords as unknown);
      table.load(isRecord ? recordKey((row as ModuleRow).module, (row as ModuleRow).record) : key, row);
    }
  }

  *everything(): Generator<Change> {
    for (const table of this.#tables) for (const [key, row] of table.entries()) yield [table.name, key, row];
  }

  #table<Row extends object>(name: string): Table<Row> {
    const table = new Table<Row>(name, this.#transactions, (before, row) => this.#room.replaced(before, row));
    this.#tables.push(table as unknown as Table<object>);
    return table;
  }
}
