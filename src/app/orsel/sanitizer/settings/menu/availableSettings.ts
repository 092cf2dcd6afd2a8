import type { CardDeviceInfoModel } from '@orsel/devices/CardDeviceInfoModel';
import type { DeviceLanguage } from '@orsel/devices/profiles/FeaturesProfile';
import { profileVersionUtils } from '@orsel/devices/profileVersionUtils';
import { DEVICE_ACCESSORY_TYPE } from '../../logic/DEVICE_ACCESSORY_TYPE';

const { DI_ZUO, R_M3_Ultra, XIAN_KONG, NEW_XIAN_KONG } = DEVICE_ACCESSORY_TYPE;

export type SettingName =
  | 'language'
  | 'cleaning'
  | 'disinfection'
  /** Do-not-disturb hours. */
  | 'quietHours'
  /** Hours in which the screen is off. */
  | 'darkHours'
  | 'schedule'
  | 'powerUp'
  | 'voice';

type Card = Pick<
  CardDeviceInfoModel,
  | 'currentAccessory'
  | 'indepDispDisinfect'
  | 'isSupportSetSleepModeTime'
  | 'isSupportSetShutdownTime'
  | 'isSupportSetPowerUpState'
  | 'supportVoiceAssistant'
>;

/** The available settings, in the order of the menu. */
export function getAvailableSettings(card: Card, version: string): SettingName[] {
  const { currentAccessory } = card;
  const isInCar = currentAccessory === XIAN_KONG || currentAccessory === NEW_XIAN_KONG;
  const isOnStandardBase = currentAccessory === DI_ZUO;
  const isOnUltraBase = currentAccessory === R_M3_Ultra;
  const settings: Record<SettingName, boolean> = {
    language: true,
    cleaning: true,
    disinfection: !isInCar && card.indepDispDisinfect(version),
    quietHours: isOnStandardBase && card.isSupportSetSleepModeTime(version),
    darkHours: isOnUltraBase && card.isSupportSetSleepModeTime(version),
    schedule: (isOnStandardBase || isOnUltraBase) && card.isSupportSetShutdownTime(version),
    powerUp: (isOnStandardBase || isOnUltraBase) && card.isSupportSetPowerUpState(version),
    voice: isOnUltraBase && card.supportVoiceAssistant(version),
  };
  return (Object.keys(settings) as SettingName[]).filter((name) => settings[name]);
}

export const getAvailableLanguages = (
  { featuresProfile }: Pick<CardDeviceInfoModel, 'featuresProfile'>,
  version: string,
): DeviceLanguage[] =>
  (featuresProfile?.find(({ Code }) => Code === 'GlobalizationList')?.NewLanguage ?? [])
    .filter(({ MinVersion, MaxVersion }) =>
      profileVersionUtils.isShowWithVersion(version, MinVersion, MaxVersion),
    )
    .flatMap(({ LanguageList = [] }) => LanguageList);
