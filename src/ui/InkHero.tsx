import type {ComponentProps, ReactNode} from 'react';
import {StyleSheet, Text, View, type ViewProps} from 'react-native';
import {Guilloche} from './Guilloche';
import {OnInkContext} from './OnInkContext';
import {Perforation} from './Perforation';
import {Spoken} from './Spoken';
import {color, radius, type} from './theme';

interface InkHeroProps extends ViewProps {
  eyebrow?: string;
  /** A dot before the eyebrow, for what is happening now. */
  live?: boolean;
  title?: string;
  titleStyle?: 'display' | 'text';
  /** Shown to the right of the title. */
  tag?: ReactNode;
  body?: ReactNode;
  actions?: ReactNode;
  /** A section under a perforation. */
  stub?: ReactNode;
  /** The colour behind the hero, given to `Perforation`. */
  backdrop?: string;
  guilloche?: boolean | ComponentProps<typeof Guilloche>;
  /** Draws a perforation above the stub or, without a stub, at the bottom edge. */
  perforated?: boolean;
  background?: string;
  padding?: number;
}

const ROSETTE = {center: {x: 0.9, y: 0.12}, rx: 150, ry: 40};

/** A dark card for the top of a screen, made like a ticket. */
export function InkHero({
  eyebrow,
  live = false,
  title,
  titleStyle = 'display',
  tag,
  body,
  children,
  actions,
  stub,
  backdrop = 'fog',
  guilloche = true,
  perforated = !!stub,
  background = color.ink,
  padding = 16,
  style,
  ...hero
}: InkHeroProps) {
  const main = {paddingHorizontal: padding, paddingTop: padding - 2, paddingBottom: stub ? 12 : padding};
  return (
    <OnInkContext value={true}>
      <View {...hero} style={[styles.hero, {backgroundColor: background}, style]}>
        <View style={main}>
          {guilloche && <Guilloche {...(guilloche === true ? ROSETTE : guilloche)} />}
          {eyebrow ? (
            <View style={styles.eyebrow}>
              {live && <View style={styles.live} />}
              <Text style={styles.eyebrowText}>{eyebrow}</Text>
            </View>
          ) : null}
          {title ? (
            <View style={[styles.titleLine, !!eyebrow && {marginTop: 6}]}>
              <Text
                accessibilityRole="header"
                style={[titleStyle === 'display' ? type.displayCard : type.heroTitle, styles.title]}
              >
                {title}
              </Text>
              {tag && <View style={{marginTop: 2}}>{tag}</View>}
            </View>
          ) : null}
          {body ? (
            <View style={!!(eyebrow || title) && {marginTop: 5}}>
              {typeof body === 'string' ? <Text style={styles.body}>{body}</Text> : body}
            </View>
          ) : null}
          {children ? <View style={!!(eyebrow || title || body) && {marginTop: 10}}>{children}</View> : null}
          {actions ? <View style={styles.actions}>{actions}</View> : null}
        </View>
        {perforated &&
          (stub ? (
            <Perforation hole={backdrop} inset={14} notches />
          ) : (
            <Perforation hole={backdrop} inset={14} edge="bottom" />
          ))}
        {stub ? (
          <View style={{paddingHorizontal: padding, paddingTop: 10, paddingBottom: padding}}>{stub}</View>
        ) : null}
      </View>
    </OnInkContext>
  );
}

interface StatTileProps extends ViewProps {
  label: string;
  value: string | number;
}

/** A number with its name, for dark surfaces. */
export function StatTile({label, value, accessibilityLabel, style}: StatTileProps) {
  return (
    <Spoken label={accessibilityLabel ?? `${label}: ${value}`} style={[styles.stat, style]}>
      <Text numberOfLines={1} style={[type.tag, {color: color.onInkMuted}]}>
        {label}
      </Text>
      <Text numberOfLines={1} style={styles.statValue}>
        {value}
      </Text>
    </Spoken>
  );
}

const styles = StyleSheet.create({
  hero: {borderRadius: radius.hero, overflow: 'hidden'},
  eyebrow: {flexDirection: 'row', alignItems: 'center', gap: 8},
  eyebrowText: {...type.eyebrow, color: color.mint, flexShrink: 1},
  live: {width: 7, height: 7, borderRadius: 3.5, backgroundColor: color.brand},
  titleLine: {flexDirection: 'row', alignItems: 'flex-start', gap: 10},
  title: {flex: 1, minWidth: 0, color: color.white},
  body: {...type.small, color: color.onInkMuted},
  actions: {flexDirection: 'row', gap: 8, marginTop: 12},
  stat: {
    flex: 1,
    minWidth: 0,
    borderRadius: 12,
    backgroundColor: color.inkRaised,
    paddingVertical: 7,
    paddingHorizontal: 10,
  },
  statValue: {...type.displayCount, fontVariant: ['tabular-nums'], color: color.white},
});
