import { cloud, face, fish, bird, house, ray, sheep } from './figures';
import { across, arc, circle, down, oval, rect, times, type Points } from './pen';
import type { PupilSheet } from './pupilSheet';

export const smallSection = {
  'ps-gouttes-de-pluie': {
    title: 'La pluie',
    instruction: 'Pose un doigt de peinture sous le nuage : fais tomber la pluie.',
    draw: (pen) => pen.line(cloud(2, 0, 14)),
  },
  'ps-chemin-de-la-maison': {
    title: 'Le chemin de la maison',
    instruction: 'Suis le chemin avec ton doigt, puis avec le crayon.',
    draw(pen) {
      pen.fill(circle(1.2, 9, 1));
      pen.line(...house(13.8, 5.5, 4));
      // it leaves and arrives level
      const heightAt = (x: number) => 9 - 1.3 * Math.sin((Math.PI * x) / 5.2) * Math.sin((Math.PI * x) / 10.4) ** 2;
      const side = (offset: number): Points =>
        Array.from({ length: 60 }, (_, index) => {
          const x = (10.4 * index) / 59;
          const slope = (heightAt(x + 0.01) - heightAt(x - 0.01)) / 0.02;
          const across = offset / Math.hypot(1, slope);
          return [2.8 + x - slope * across, heightAt(x) + across];
        });
      pen.thick(side(-1.1), side(1.1)); // wider, its edges would be pointed where it turns
    },
  },
  'ps-oranges-rondes': {
    title: 'Les oranges',
    instruction: 'Ferme bien les ronds pour faire des oranges.',
    draw: (pen) =>
      times(6, (index) => {
        const [x, y] = [3 + 6 * (index % 3), 5 + 8 * Math.floor(index / 3)];
        pen[index < 2 ? 'line' : 'dotted'](circle(x, y, 2));
        pen.line(arc(x + 0.7, y - 2.1, 0.7, 0.3, 180, 360), arc(x + 0.7, y - 2.1, 0.7, 0.3, 0, 180));
      }),
  },
  'ps-cloture-du-mouton': {
    title: 'Le mouton',
    instruction: 'Trace des traits debout tout autour pour que le mouton ne parte pas.',
    draw(pen) {
      sheep(pen, 9, 9);
      times(20, (index) => {
        const [x, y] = [9 + 7.6 * Math.cos((Math.PI * index) / 10), 10.5 + 7 * Math.sin((Math.PI * index) / 10)];
        pen.dot(x, y - 1.2);
        if (index > 13 && index < 17) pen.thick(down(x, y - 1.2, 2.4));
      });
    },
  },
  'ps-soleil': {
    title: 'Le soleil',
    instruction: 'Trace les rayons tout autour du soleil.',
    draw(pen) {
      pen.line(circle(9, 10, 3), ray(9, 10, 3, 7, -90));
      times(12, (index) => pen.dot(...ray(9, 10, 0, 7, 30 * index)[1]!));
    },
  },
  'ps-mare-dedans-dehors': {
    title: 'La mare',
    instruction: "Colle les poissons dedans et l'oiseau dehors.",
    draw(pen) {
      pen.line(oval(9, 6, 8, 5));
      pen.dotted(across(0, 14, 18));
      times(4, (index) => {
        const x = 1.2 + 4.2 * index;
        pen.line(rect(x, 15.5, 3));
        (index < 3 ? fish : bird)(pen, x, 15.5);
      });
    },
  },
  'ps-trouver-les-ronds': {
    title: 'Où sont les ronds ?',
    instruction: 'Colorie seulement les ronds.',
    draw: (pen) =>
      ['rcr', 'crc', 'rrc', 'ccr'].forEach((shapes, line) =>
        Array.from(shapes).forEach((shape, place) => {
          const [x, y] = [1 + 6 * place, 0.4 + 5 * line];
          pen.line(shape === 'r' ? circle(x + 2, y + 2, 2) : rect(x, y, 4));
        }),
      ),
  },
  'ps-visages': {
    title: 'Comment vas-tu ?',
    instruction: "Montre le visage qui est comme toi aujourd'hui, puis colorie-le.",
    draw: (pen) =>
      (['joie', 'tristesse', 'colère', 'peur'] as const).forEach((mood, index) =>
        face(pen, 4.5 + 9 * (index % 2), 4.5 + 9 * Math.floor(index / 2), mood),
      ),
  },
} satisfies Readonly<Record<string, PupilSheet>>;
