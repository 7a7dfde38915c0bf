import { Notifier } from '../../../core/notifier';
import type { JsonMap } from '../../../data/json';
import { readSubjectHead, readTests, writeSubject } from './subjectJson';
import {
  copyOfQuestion,
  replaceNode,
  type NewId,
  type SubjectPart,
  type SubjectQuestion,
  type SubjectTest,
  type TreeNode,
} from './subjectTree';

/** A subject as it was before a change, or after one that was taken back. */
interface Version {
  /** What the backend says of the whole of it. */
  readonly head: JsonMap;
  readonly tests: readonly SubjectTest[];
}
interface State extends Version {
  /** Before each change, the last one last. */
  readonly past: readonly Version[];
  /** What was taken back, the first one last. */
  readonly future: readonly Version[];
  /** The field that the last change was typed into: what is typed there next belongs to the same change. */
  readonly typing?: string;
}
/** A teacher writes a whole test field by field. */
const mostSteps = 200;
const versionOf = ({ head, tests }: Version): Version => ({ head, tests });

/** A subject while its editor is open. */
export class SubjectEditing {
  readonly state: Notifier<State>;
  readonly #replaced: Version | undefined;
  #lastId = 0;

  /** `replaced`: the subject in whose place it has come. To take it back is the first thing that can be undone. */
  constructor(subject: JsonMap, replaced?: JsonMap) {
    const read = (json: JsonMap): Version => ({ head: readSubjectHead(json), tests: readTests(json, this.newId) });
    this.#replaced = replaced && read(replaced);
    this.state = new Notifier<State>({ ...read(subject), past: this.#replaced ? [this.#replaced] : [], future: [] });
  }

  /** Whether it is the subject that was replaced, taken back and perhaps changed since. */
  get isReplaced(): boolean {
    return this.state.value.head === this.#replaced?.head;
  }

  readonly newId: NewId = () => String(++this.#lastId);

  get level(): string {
    const level = this.state.value.head['niveau'];
    return typeof level === 'string' ? level : '';
  }

  /** What was typed into a field of a node, which has the name of its member unless `field` tells another. */
  type = <T extends TreeNode>(node: T, fields: Partial<Omit<T, 'id'>>, field = Object.keys(fields).join()): void =>
    this.#put(
      replaceNode(this.state.value.tests, node.id, (before) => [{ ...before, ...fields }]),
      `${node.id} ${field}`,
    );

  /** Every change of structure. */
  arrange = (change: (tests: readonly SubjectTest[]) => readonly SubjectTest[]): void =>
    this.#put(change(this.state.value.tests));

  #put(tests: readonly SubjectTest[], typing?: string): void {
    const before = this.state.value;
    if (tests === before.tests) return;
    const isSameChange = typing !== undefined && typing === before.typing;
    const past = isSameChange ? before.past : [...before.past, versionOf(before)].slice(-mostSteps);
    this.state.value = { head: before.head, tests, past, future: [], ...(typing !== undefined && { typing }) };
  }

  /** Adds, removes or moves what lies directly in a node. */
  restructure = <T extends TreeNode>(node: T, change: (node: T) => Partial<Omit<T, 'id'>>): void =>
    this.arrange((tests) => replaceNode(tests, node.id, (before) => [{ ...before, ...change(before as T) }]));

  remove = ({ id }: TreeNode): void => this.arrange((tests) => replaceNode(tests, id, () => []));

  duplicate = (question: SubjectQuestion): void =>
    this.arrange((tests) => replaceNode(tests, question.id, (node) => [node, copyOfQuestion(this.newId, question)]));

  /** To the end of another part. */
  send = (question: SubjectQuestion, target: SubjectPart): void =>
    this.arrange((tests) => {
      const left = replaceNode(tests, question.id, () => []);
      return replaceNode(left, target.id, () => [{ ...target, questions: [...target.questions, question] }]);
    });

  /** Takes back the last change of structure, or all that was typed last into one field. */
  undo = (): void => {
    const { past, future, ...now } = this.state.value;
    const before = past.at(-1);
    if (before) this.state.value = { ...before, past: past.slice(0, -1), future: [...future, versionOf(now)] };
  };

  /** Does again what was taken back last: a whole text may have gone for the sake of one letter. */
  redo = (): void => {
    const { past, future, ...now } = this.state.value;
    const after = future.at(-1);
    if (after) this.state.value = { ...after, past: [...past, versionOf(now)], future: future.slice(0, -1) };
  };

  toJson = (): JsonMap => writeSubject(this.state.value.head, this.state.value.tests);
}
