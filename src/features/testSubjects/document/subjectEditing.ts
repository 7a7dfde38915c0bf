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

interface State {
  readonly tests: readonly SubjectTest[];
  /** The tests before each change, the last one last. */
  readonly past: readonly (readonly SubjectTest[])[];
  /** The field that the last change was typed into: what is typed there next belongs to the same change. */
  readonly typing?: string;
}
/** A teacher writes a whole test field by field. */
const mostSteps = 200;
const withStep = (past: State['past'], tests: readonly SubjectTest[]) => [...past, tests].slice(-mostSteps);

/** A subject while its editor is open. */
export class SubjectEditing {
  readonly state: Notifier<State>;
  readonly #head: JsonMap;
  #lastId = 0;

  constructor(subject: JsonMap) {
    this.#head = readSubjectHead(subject);
    this.state = new Notifier<State>({ tests: readTests(subject, this.newId), past: [] });
  }

  readonly newId: NewId = () => String(++this.#lastId);

  get level(): string {
    const level = this.#head['niveau'];
    return typeof level === 'string' ? level : '';
  }

  /** What was typed into a field of a node, which has the name of its member unless `field` tells another. */
  type = <T extends TreeNode>(node: T, fields: Partial<Omit<T, 'id'>>, field = Object.keys(fields).join()): void => {
    const { tests, past, typing } = this.state.value;
    const typed = `${node.id} ${field}`;
    this.state.value = {
      tests: replaceNode(tests, node.id, (before) => [{ ...before, ...fields }]),
      past: typed === typing ? past : withStep(past, tests),
      typing: typed,
    };
  };

  /** Every change of structure. */
  arrange = (change: (tests: readonly SubjectTest[]) => readonly SubjectTest[]): void => {
    const { tests, past } = this.state.value;
    const next = change(tests);
    if (next !== tests) this.state.value = { tests: next, past: withStep(past, tests) };
  };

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
    const { past } = this.state.value;
    const tests = past.at(-1);
    if (tests) this.state.value = { tests, past: past.slice(0, -1) };
  };

  toJson = (): JsonMap => writeSubject(this.#head, this.state.value.tests);
}
