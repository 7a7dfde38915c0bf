/*
 * Draws an ordered list whose lines can be dragged by mouse, finger or keyboard, and says in
 * French what happens to them. The caller owns the order: a drop calls `onMove` with two places,
 * and the list changes once new `items` come in. Keys tie the parts together, since dnd-kit
 * reports a drag by id and the places are looked up from that id. Rows take the drag state from
 * the surrounding contexts and hand a finished handle to the caller's render function.
 */
import {
  closestCenter,
  DndContext,
  KeyboardSensor,
  MouseSensor,
  TouchSensor,
  useSensor,
  useSensors,
} from '@dnd-kit/core';
import {
  SortableContext,
  sortableKeyboardCoordinates,
  useSortable,
  verticalListSortingStrategy,
} from '@dnd-kit/sortable';
import { GripVertical } from 'lucide';
import { useMemo, type ReactNode } from 'react';
import { AppIcon } from '../icons/AppIcon';
import { useSeen } from '../pages/useSeen';
import css from './ReorderableList.module.css';

export interface ReorderableListProps<T> {
  items: readonly T[];
  /**
   * Must be unique in the list: places are looked up by key, and a duplicate would resolve to the
   * first line that has it.
   */
  keyOf: (item: T) => string;
  nameOf: (item: T) => string;
  /** `to`: the place of the item once it has moved. */
  onMove: (from: number, to: number) => void;
  /** `handle`: what the finger drags, and the arrow keys move once the space bar has taken it. */
  children: (item: T, index: number, handle: ReactNode) => ReactNode;
  /** The handle is taken by a long press; otherwise at once. */
  longPress?: boolean;
  /** So is the whole line. */
  wholeLine?: boolean;
  /** What a screen reader says of the handle. */
  handleLabel?: string;
}

export function ReorderableList<T>(props: ReorderableListProps<T>) {
  const { items, keyOf, nameOf, onMove, longPress, wholeLine, handleLabel = 'Déplacer' } = props;
  // The mouse must travel 4 pixels before a drag starts, so a plain click stays a click. With
  // `longPress`, a finger must rest for 250 ms and stray no more than 8 pixels, which leaves a
  // quick swipe free to scroll.
  const sensors = useSensors(
    useSensor(MouseSensor, { activationConstraint: { distance: 4 } }),
    useSensor(TouchSensor, { activationConstraint: longPress ? { delay: 250, tolerance: 8 } : { distance: 4 } }),
    useSensor(KeyboardSensor, { coordinateGetter: sortableKeyboardCoordinates }),
  );
  const keys = items.map(keyOf);
  // Those that fill the screen, then the others. A line that was moved stands in its new place at once, so this is no `useRows`.
  const isSeen = useSeen();
  // A slice from the start, so an index in `drawn` is also the index in `items` and `keys`.
  const drawn = isSeen ? items : items.slice(0, inSight);
  const placeOf = (key: unknown) => keys.indexOf(String(key));
  // Places are spoken from 1: the third of five lines is "3 sur 5". While dragging, the place told
  // is that of the line underneath, which is where the dragged one would land.
  const spoken = useMemo(() => {
    const name = (key: unknown) => {
      const item = items.find((each) => keyOf(each) === key);
      // An id that is no longer in `items` is spoken as an empty name instead of throwing.
      return item === undefined ? '' : nameOf(item);
    };
    const place = (key: unknown) => `${items.findIndex((each) => keyOf(each) === key) + 1} sur ${items.length}`;
    return {
      onDragStart: ({ active }: Moved) => `${name(active.id)} est pris, position ${place(active.id)}.`,
      onDragOver: ({ active, over }: Moved) => (over ? `${name(active.id)} : position ${place(over.id)}.` : undefined),
      onDragEnd: ({ active, over }: Moved) =>
        `${name(active.id)} est posé${over ? `, position ${place(over.id)}` : ''}.`,
      onDragCancel: ({ active }: Moved) => `${name(active.id)} est resté à sa place.`,
    };
  }, [items, keyOf, nameOf]);
  return (
    <DndContext
      sensors={sensors}
      collisionDetection={closestCenter}
      accessibility={{ announcements: spoken, screenReaderInstructions: { draggable: instructions } }}
      onDragEnd={({ active, over }) => {
        // A drop on itself or on nothing reports no move. With lines a, b, c, d, dropping a on c
        // calls `onMove(0, 2)`.
        if (over && over.id !== active.id) onMove(placeOf(active.id), placeOf(over.id));
      }}
    >
      <SortableContext items={keys} strategy={verticalListSortingStrategy}>
        <ol className={css.list}>
          {drawn.map((item, index) => (
            <Row
              key={keys[index]}
              id={keys[index]!}
              label={`${handleLabel} : ${nameOf(item)}`}
              longPress={longPress}
              wholeLine={wholeLine}
            >
              {(handle) => props.children(item, index, handle)}
            </Row>
          ))}
        </ol>
      </SortableContext>
    </DndContext>
  );
}

/**
 * How many lines the first drawing holds, before `useSeen` turns true.
 */
const inSight = 6;

/**
 * The part of dnd-kit's drag events that the announcements read; `over` is empty when the line is
 * above no other.
 */
interface Moved {
  active: { id: unknown };
  over?: { id: unknown } | null;
}

const instructions =
  "Appuyez sur la barre d'espace pour prendre la ligne, déplacez-la avec les flèches, puis appuyez de nouveau sur la barre d'espace pour la poser. Échap la laisse à sa place.";

interface RowProps {
  id: string;
  label: string;
  longPress?: boolean;
  wholeLine?: boolean;
  children: (handle: ReactNode) => ReactNode;
}

/**
 * Has to be drawn inside the `SortableContext`, with an `id` that is among its `items`.
 */
function Row({ id, label, longPress, wholeLine, children }: RowProps) {
  const { attributes, listeners, setNodeRef, setActivatorNodeRef, transform, transition, isDragging } = useSortable({
    id,
  });
  // The label and role description come after the spread attributes, so that they replace the ones
  // dnd-kit supplies.
  const handle = (
    <button
      type="button"
      ref={setActivatorNodeRef}
      className={css.handle}
      data-long={longPress || undefined}
      {...attributes}
      {...listeners}
      aria-label={label}
      aria-roledescription="poignée"
    >
      <AppIcon icon={GripVertical} size={20} />
    </button>
  );
  // Just the vertical shift is applied, so a line cannot drift sideways. dnd-kit's transition
  // names `transform`, while the shift is set through `translate`; without the replacement the
  // lines would jump instead of gliding.
  return (
    <li
      ref={setNodeRef}
      className={css.row}
      data-dragged={isDragging || undefined}
      data-draggable
      {...(wholeLine && byFinger(listeners))}
      style={{
        translate: transform ? `0 ${transform.y}px` : undefined,
        transition: transition?.replace('transform', 'translate'),
      }}
    >
      {children(handle)}
    </li>
  );
}

/** Its keys stay with the handle, which is what a screen reader names. */
const byFinger = (listeners: ReturnType<typeof useSortable>['listeners']): object =>
  Object.fromEntries(Object.entries(listeners ?? {}).filter(([event]) => event !== 'onKeyDown'));
