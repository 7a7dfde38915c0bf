import { useLayoutEffect, useRef, useState } from 'react';
import { useBackCloses } from '../../ui/fields/useBackCloses';
import type { WordLists } from './useWordLists';

/**
 * What a tool for words shows: a word, the list that it was chosen from (what was searched, or a `group`), or its own
 * home. Back, by arrow and button alike, leads from one to the next, and a list is where it was left.
 */
export function useLookUp<Group>(lists: WordLists) {
  const [text, setText] = useState('');
  const [word, setWord] = useState<string>();
  const [group, setGroup] = useState<Group>();
  const scroller = useRef<HTMLDivElement>(null);
  const list = useRef({ text: '', place: 0 });
  const isBack = useRef(false);

  const open = (chosen: string) => {
    if (!word) list.current = { text, place: scroller.current!.scrollTop };
    setWord(chosen);
    setText(chosen);
    lists.remember(chosen);
    if (document.activeElement instanceof HTMLElement) document.activeElement.blur(); // the keyboard hides the word
  };
  const leaveWord = () => {
    if (!word) return; // typing has closed it
    isBack.current = true;
    setWord(undefined);
    setText(list.current.text);
  };
  const leaveGroup = () => setGroup(undefined);
  useBackCloses(group !== undefined, leaveGroup);
  useBackCloses(word !== undefined, leaveWord);
  useLayoutEffect(() => {
    if (isBack.current) scroller.current!.scrollTop = list.current.place;
    isBack.current = false;
  }, [word]);

  return {
    ...{ text, word, group, scroller, open },
    type: (typed: string) => {
      setText(typed);
      if (typed.trim().toLowerCase() !== word?.toLowerCase()) setWord(undefined);
    },
    choose: (chosen: Group | undefined) => {
      leaveWord();
      setGroup(chosen);
    },
    /** For the arrow of the header; nothing where it leaves the tool. */
    back: word ? leaveWord : group === undefined ? undefined : leaveGroup,
  };
}
