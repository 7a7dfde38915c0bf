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
  /** The tests before each structural change, the last one last. */
  readonly past: readonly (readonly SubjectTest[])[];
}
const mostSteps = 30;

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

  /** What was typed into a node: undone only together with the change of structure before it. */
  type = <T extends TreeNode>(node: T, fields: Partial<Omit<T, 'id'>>): void => {
    const { tests, past } = this.state.value;
    this.state.value = { tests: replaceNode(tests, node.id, (before) => [{ ...before, ...fields }]), past };
  };

  /** Every change of structure, which `undo` takes back. */
  arrange = (change: (tests: readonly SubjectTest[]) => readonly SubjectTest[]): void => {
    const { tests, past } = this.state.value;
    const next = change(tests);
    if (next !== tests) this.state.value = { tests: next, past: [...past, tests].slice(-mostSteps) };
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

  undo = (): void => {
    const { past } = this.state.value;
    const tests = past.at(-1);
    if (tests) this.state.value = { tests, past: past.slice(0, -1) };
  };

  toJson = (): JsonMap => writeSubject(this.#head, this.state.value.tests);
}
