import { column } from './boxes';
import type { Laid, Node } from './node';

interface Heads {
  head: Node;
  /** In place of the head where the block goes on on another page. */
  again: Node;
  /** Frames each part. */
  frame?: (content: Node) => Node;
}

/** A block under a heading, which comes again on each page that the block goes on to. */
export const headed = ({ head, again, frame = (content) => content }: Heads, body: Node): Node => ({
  layout(room) {
    const part = (title: Node, content: Node): Laid => {
      let laid: Laid | undefined;
      const measured: Node = { layout: (inner) => (laid = content.layout(inner)) };
      const block = frame(column([title, measured], { cross: 'stretch' })).layout(room);
      const above = block.h - laid!.h;
      return {
        ...block,
        cut(height, page) {
          const parts = laid!.cut?.(height - above, Math.max(0, page - above));
          return parts && [part(title, { layout: () => parts[0] }), part(again, { layout: () => parts[1] })];
        },
      };
    };
    return part(head, body);
  },
});
